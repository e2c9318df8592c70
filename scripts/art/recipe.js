// Reads a recipe (.art): the sprites of one sheet. assets/README.md tells how one is written.
import path from 'node:path';
import { Fault } from './fault.js';

const number = (text) => (text === undefined || text === '' || isNaN(text) ? undefined : Number(text));
const numbers = (text, count) => {
    const all = text?.split(/[x,]/).map(number);
    return all && all.length <= count && all.every((one) => one !== undefined) ? all : undefined;
};

// What may follow a drawing's name. Each takes its values off the front of `words` and gives undefined for a wrong one.
const LAYER_WORDS = {
    size: (words) => numbers(words.shift(), 2),
    at: (words) => numbers(words.splice(0, 2).join(), 2),
    turn: (words) => number(words.shift()),
    flip: () => true,
    hue: (words) => number(words.shift()),
    rich: (words) => number(words.shift()),
    light: (words) => number(words.shift()),
    fade: (words) => number(words.shift()),
    shadow: (words) => number(words.shift()),
};
const SPRITE_WORDS = {
    box: (words) => words.shift()?.match(/^(\?|[\d.]+)x(\?|[\d.]+)$/)?.slice(1).map(number),
    stands: (words) => number(words.shift()),
    part: (words) => words.shift()?.match(/^(\d+),(\d+),(\d+),(\d+)$/)?.slice(1).map(number),
    pivot: (words) => numbers(words.splice(0, 2).join(), 2),
    border: (words) => {
        const [left, bottom = left, right = left, top = bottom] = numbers(words.shift(), 4) ?? [];
        return left === undefined ? undefined : [left, bottom, right, top];
    },
};

// { sprites, scale }: `scale` is the number of pixels for each design unit.
export function readRecipe(job) {
    const palettes = JSON.parse(job.read(path.join(job.assets, 'drawings', 'palettes.json')) ?? '{}');
    const own = statements(job.text).find(({ text }) => text.startsWith('pixels:'));
    const scale = own ? number(own.text.slice(7).trim()) : 2;
    if (!(scale >= 1)) throw new Fault(job.file, own.line, 'expected "pixels: NUMBER"');
    return { sprites: [...readSprites(job, job.text, palettes).values()], scale };
}

// `extra` are words for every layer, from a recipe that takes this one over.
function readSprites(job, source, palettes, extra = []) {
    const sprites = new Map();
    const taken = new Set();
    let common = '';
    for (const { text, line } of statements(source)) {
        const fault = (message) => new Fault(job.file, line, message);
        if (text.startsWith('pixels:')) continue;
        if (text.startsWith('all:')) {
            common = text.slice(4);
            continue;
        }
        if (text.startsWith('like:')) {
            const [other, ...words] = text.slice(5).trim().split(/\s+/);
            const recipe = job.read(path.join(job.assets, `${other}.art`));
            if (!recipe) throw fault(`there is no recipe "${other}"`);
            for (const [name, sprite] of readSprites(job, recipe.toString(), palettes, words)) {
                sprites.set(name, { ...sprite, line });
                taken.add(name);
            }
            continue;
        }
        for (const one of spread(text, fault)) {
            const [, name, layers] = one.match(/^(\S+):\s+(.+)$/) ?? [];
            if (!name) throw fault('expected "name: drawing"');
            if (sprites.has(name) && !taken.delete(name)) throw fault(`there are two sprites "${name}"`);
            const sprite = { name, line, layers: [] };
            for (const layer of layers.split(/\s\+\s/)) {
                const [drawing, ...words] = layer.trim().split(/\s+/);
                sprite.layers.push(readLayer(sprite, drawing, [...common.trim().split(/\s+/), ...words, ...extra], palettes, fault));
            }
            sprites.set(name, sprite);
        }
    }
    return sprites;
}

// Lines that begin with a space go on with the line before. What follows a "#" and a space is a comment.
export function statements(text) {
    const all = [];
    text.split('\n').forEach((full, i) => {
        const line = full.replace(/(^|\s)#(\s.*)?$/, '');
        if (!line.trim()) return;
        if (/^\s/.test(line) && all.length) all.at(-1).text += ` ${line.trim()}`;
        else all.push({ text: line.trim(), line: i + 1 });
    });
    return all;
}

// "button_{green red}: button {}" stands for two lines; {} is the word of the first pair of braces again.
export function spread(text, fault) {
    const groups = [...text.matchAll(/\{([^}]*)\}/g)].map(([, words]) => words.trim().split(/\s+/).filter(Boolean));
    if (!groups.length) return [text];
    const count = groups[0].length;
    if (!count || groups.some((words) => words.length && words.length !== count)) throw fault('braces need equally many words');
    return groups[0].map((_, i) => {
        let group = 0;
        return text.replace(/\{[^}]*\}/g, () => (groups[group].length ? groups[group++] : (group++, groups[0]))[i]);
    });
}

function readLayer(sprite, drawing, words, palettes, fault) {
    const layer = { drawing, values: {} };
    while (words.length) {
        const word = words.shift();
        if (!word) continue;
        const [holder, read] = LAYER_WORDS[word] ? [layer, LAYER_WORDS[word]] : [sprite, SPRITE_WORDS[word]];
        if (read) {
            holder[word] = read(words);
            if (holder[word] === undefined) throw fault(`"${word}" has a value that can't be read`);
        } else if (palettes[word]) {
            layer.palette = palettes[word];
        } else if (/^\w+=/.test(word)) {
            layer.values[word.slice(0, word.indexOf('='))] = word.slice(word.indexOf('=') + 1);
        } else {
            throw fault(`"${word}" is no option of a drawing, nor a palette`);
        }
    }
    [layer.width, layer.height = layer.width] = layer.size ?? [];
    return layer;
}
