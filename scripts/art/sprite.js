// Draws the sprites of a recipe.
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { Resvg } from '@resvg/resvg-js';
import { findDrawing, turnColours } from './drawings.js';
import { Fault } from './fault.js';
import { castShadow, cut, halve, visiblePart } from './picture.js';
import { unpack } from './steps/font.js';
import { kept, writeWhole } from './store.js';

const FONT = fileURLToPath(new URL('node_modules/@fontsource/fredoka/files/fredoka-latin-700-normal.woff', import.meta.url));

let letters;

// The sprites, each with its `picture` of `scale` pixels a unit. Those that are drawn alike share one.
export async function drawSprites(job, { sprites, scale }) {
    if (!sprites.length) throw new Fault(job.file, 1, 'the recipe holds no sprite');
    letters ??= unpackLetters(job);
    const pictures = {};
    for (const sprite of sprites) {
        // Some drawings bring the renderer down, at some sizes.
        job.begin(sprite.line, `drawing "${sprite.name}"`);
        const { svg, reach } = compose(job, sprite);
        const key = JSON.stringify([svg, reach, scale, sprite.box, sprite.part, sprite.stands]);
        sprite.picture = pictures[key] ??= await kept(import.meta.url, key, () => draw(job, sprite, svg, reach, scale));
    }
    return sprites;
}

// The renderer reads no web fonts. Several workers may unpack it at once.
function unpackLetters(job) {
    const file = path.join(job.cache, 'letters.ttf');
    if (!fs.existsSync(file)) writeWhole(file, unpack(fs.readFileSync(FONT)));
    return file;
}

// One SVG of all layers, around the middle of the sprite. `reach` is how far it may extend to each side.
function compose(job, sprite) {
    let reach = 0;
    const shadows = [];
    const layers = sprite.layers.map((layer, i) => {
        const drawing = findDrawing(job, layer, sprite.line);
        if (drawing.file) check(drawing);
        layer.width ??= drawing.width;
        layer.height ??= drawing.height;
        const { width, height, at: [right, up] = [0, 0], turn = 0, flip, shadow = 0 } = layer;
        const side = Math.hypot(width, height) / 2 + shadow * 3 + 1;
        reach = Math.max(reach, side + Math.max(Math.abs(right), Math.abs(up)));
        if (shadow) shadows.push(castBy(i, shadow, side));
        const scale = [(flip ? -1 : 1) * (width / drawing.width), height / drawing.height];
        const ids = `l${i}`;
        const body = turnColours(drawing.body, layer)
            .replace(/\bid="/g, `id="${ids}`).replace(/url\(#/g, `url(#${ids}`).replace(/href="#/g, `href="#${ids}`);
        return `<g transform="translate(${right} ${-up})"${shadow ? ` filter="url(#shadow${i})"` : ''} opacity="${layer.fade ?? 1}">`
            + `<g transform="rotate(${turn}) scale(${scale}) translate(${-drawing.x - drawing.width / 2} ${-drawing.y - drawing.height / 2})">${body}</g></g>`;
    });
    reach = Math.ceil(Math.max(reach + (sprite.stands ?? 0) * 0.15, (sprite.stands ?? 0) * 0.55, ...(sprite.box ?? []).map((side) => (side ?? 0) / 2)) + 1);
    return { reach, svg: `<defs>${shadows.join('')}</defs>${layers.join('')}` };
}

// No larger than it has to be: the renderer's work grows with its area.
const castBy = (layer, depth, side) =>
    `<filter id="shadow${layer}" filterUnits="userSpaceOnUse" x="${-side}" y="${-side}" width="${2 * side}" height="${2 * side}">`
    + `<feDropShadow dx="0" dy="${depth}" stdDeviation="${depth * 0.55}" flood-color="#4b3208" flood-opacity="0.38"/></filter>`;

// Our own drawings are read by themselves first: only so a fault has the line of their file.
function check({ file, firstLine, body }) {
    toSvg(body, 100, 1, ({ message }) => {
        const [, reason, line] = message.match(/cause (.*) at (\d+):/) ?? [null, message, 1];
        return new Fault(file, firstLine + Number(line) - 1, reason);
    });
}

function draw(job, sprite, svg, reach, scale) {
    const drawn = rendered(svg, reach, scale, ({ message }) => new Fault(job.file, sprite.line, message));
    const middle = drawn.width / 2;
    if (sprite.part) {
        const { width, height } = sprite.layers[0];
        const [x, y, w, h] = sprite.part.map((side) => side * scale);
        const [left, top] = [middle - width * scale / 2 + x, middle - height * scale / 2 + y];
        return cut(drawn, left, top, left + w, top + h);
    }
    let [left, top, right, bottom] = visiblePart(drawn);
    let pivot;
    if (sprite.stands) {
        // The light comes from the upper left, and a thing stands a little inside its shadow.
        const across = sprite.stands * scale;
        pivot = [0, middle - bottom + across * 0.04];
        castShadow(drawn, middle + across * 0.03, middle - pivot[1], across);
        [left, top, right, bottom] = visiblePart(drawn);
    }
    if (right <= left && !sprite.box) throw new Fault(job.file, sprite.line, `nothing of "${sprite.name}" can be seen`);
    // The middle of the drawing stays the middle of the sprite; a clear pixel around it keeps its edge soft when turned.
    const half = [Math.max(middle - left, right - middle), Math.max(middle - top, bottom - middle)]
        .map((visible, i) => (sprite.box?.[i] ? Math.round((sprite.box[i] * scale) / 2) : visible + 1));
    return { ...cut(drawn, middle - half[0], middle - half[1], middle + half[0], middle + half[1]), pivot };
}

// Several sprites may be cut out of one drawing.
let lastDrawn = {};
function rendered(svg, reach, scale, toFault) {
    if (lastDrawn.svg !== svg || lastDrawn.scale !== scale) lastDrawn = { svg, scale, picture: halve(toSvg(svg, reach, scale * 2, toFault).render()) };
    return lastDrawn.picture;
}

function toSvg(body, reach, scale, toFault) {
    const side = reach * 2;
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${side * scale}" height="${side * scale}" viewBox="${-reach} ${-reach} ${side} ${side}">${body}</svg>`;
    try {
        return new Resvg(svg, { font: { loadSystemFonts: false, fontFiles: [letters], defaultFontFamily: 'Fredoka' } });
    } catch (error) {
        throw toFault(error);
    }
}
