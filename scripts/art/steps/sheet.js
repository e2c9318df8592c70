// Draws the sprites of a recipe and packs them into a sheet.
import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import v8 from 'node:v8';
import { Resvg } from '@resvg/resvg-js';
import { findDrawing, turnColours } from '../drawings.js';
import { Fault } from '../fault.js';
import { castShadow, cut, halve, paste, toPng, visiblePart } from '../picture.js';
import { readRecipe } from '../recipe.js';
import { unpack } from './font.js';

const SCALE = 2; // pixels for each design unit
const RIM = 3; // pixels around each sprite that repeat its edge
const GRID = 4;
const LARGEST = 4096;
const FONT = fileURLToPath(new URL('../node_modules/@fontsource/fredoka/files/fredoka-latin-700-normal.woff', import.meta.url));

let letters;

export function make(job) {
    letters ??= unpackLetters(job);
    // Sprites that are still drawn from the same lines are taken from the last run.
    const kept = job.keep('.sprites');
    const last = fs.existsSync(kept) ? v8.deserialize(fs.readFileSync(kept)) : {};
    const pictures = {};
    const sprites = readRecipe(job).map((sprite) => {
        const { svg, reach } = compose(job, sprite);
        const key = createHash('md5').update(JSON.stringify([svg, reach, sprite.box, sprite.part, sprite.stands])).digest('hex');
        return { ...sprite, picture: (pictures[key] ??= last[key] ?? draw(job, sprite, svg, reach)) };
    });
    if (!sprites.length) throw new Fault(job.file, 1, 'the recipe holds no sprite');
    fs.writeFileSync(kept, v8.serialize(pictures));

    const sheet = pack(job, Object.values(pictures));
    for (const picture of Object.values(pictures)) paste(sheet, picture, RIM);
    job.write('.png', toPng(sheet));
    job.write('.sheet', describe(job, sprites));
}

// The renderer reads no web fonts. Several workers may unpack it at once, so it comes into its place whole.
function unpackLetters(job) {
    const file = path.join(job.cache, 'letters.ttf');
    if (!fs.existsSync(file)) {
        fs.writeFileSync(`${file}.${process.pid}`, unpack(fs.readFileSync(FONT)));
        fs.renameSync(`${file}.${process.pid}`, file);
    }
    return file;
}

// One SVG of all layers, around the middle of the sprite. `reach` is how far it may extend to each side.
function compose(job, sprite) {
    let reach = 0;
    const layers = sprite.layers.map((layer, i) => {
        const drawing = findDrawing(job, layer, sprite.line);
        if (drawing.file) check(drawing);
        layer.width ??= drawing.width;
        layer.height ??= drawing.height;
        const { width, height, at: [right, up] = [0, 0], turn = 0, flip, shadow = 0 } = layer;
        reach = Math.max(reach, Math.hypot(width, height) / 2 + Math.max(Math.abs(right), Math.abs(up)) + shadow * 3 + 1);
        const scale = [(flip ? -1 : 1) * (width / drawing.width), height / drawing.height];
        const ids = `l${i}`;
        const body = turnColours(drawing.body, layer)
            .replace(/\bid="/g, `id="${ids}`).replace(/url\(#/g, `url(#${ids}`).replace(/href="#/g, `href="#${ids}`);
        return `<g transform="translate(${right} ${-up})"${shadow ? ` filter="url(#shadow${shadow})"` : ''} opacity="${layer.fade ?? 1}">`
            + `<g transform="rotate(${turn}) scale(${scale}) translate(${-drawing.x - drawing.width / 2} ${-drawing.y - drawing.height / 2})">${body}</g></g>`;
    });
    reach = Math.ceil(Math.max(reach + (sprite.stands ?? 0) * 0.15, (sprite.stands ?? 0) * 0.55, ...(sprite.box ?? []).map((side) => (side ?? 0) / 2)) + 1);
    const shadows = [...new Set(sprite.layers.map(({ shadow }) => shadow).filter(Boolean))].map((depth) =>
        `<filter id="shadow${depth}" filterUnits="userSpaceOnUse" x="${-2 * reach}" y="${-2 * reach}" width="${4 * reach}" height="${4 * reach}">`
        + `<feDropShadow dx="0" dy="${depth}" stdDeviation="${depth * 0.55}" flood-color="#4b3208" flood-opacity="0.38"/></filter>`);
    return { reach, svg: `<defs>${shadows.join('')}</defs>${layers.join('')}` };
}

// Our own drawings are read by themselves first: only so a fault has the line of their file.
function check({ file, firstLine, body }) {
    toSvg(body, 100, 1, ({ message }) => {
        const [, reason, line] = message.match(/cause (.*) at (\d+):/) ?? [null, message, 1];
        return new Fault(file, firstLine + Number(line) - 1, reason);
    });
}

function draw(job, sprite, svg, reach) {
    const drawn = rendered(svg, reach, ({ message }) => new Fault(job.file, sprite.line, message));
    const middle = drawn.width / 2;
    if (sprite.part) {
        const { width, height } = sprite.layers[0];
        const [x, y, w, h] = sprite.part.map((side) => side * SCALE);
        const [left, top] = [middle - width * SCALE / 2 + x, middle - height * SCALE / 2 + y];
        return cut(drawn, left, top, left + w, top + h);
    }
    let [left, top, right, bottom] = visiblePart(drawn);
    let pivot;
    if (sprite.stands) {
        // The light comes from the upper left, and a thing stands a little inside its shadow.
        const across = sprite.stands * SCALE;
        pivot = [0, middle - bottom + across * 0.04];
        castShadow(drawn, middle + across * 0.03, middle - pivot[1], across);
        [left, top, right, bottom] = visiblePart(drawn);
    }
    if (right <= left && !sprite.box) throw new Fault(job.file, sprite.line, `nothing of "${sprite.name}" can be seen`);
    // The middle of the drawing stays the middle of the sprite; a clear pixel around it keeps its edge soft when turned.
    const half = [Math.max(middle - left, right - middle), Math.max(middle - top, bottom - middle)]
        .map((visible, i) => (sprite.box?.[i] ? Math.round((sprite.box[i] * SCALE) / 2) : visible + 1));
    return { ...cut(drawn, middle - half[0], middle - half[1], middle + half[0], middle + half[1]), pivot };
}

// Several sprites may be cut out of one drawing.
let lastDrawn = {};
function rendered(svg, reach, toFault) {
    if (lastDrawn.svg !== svg) lastDrawn = { svg, picture: halve(toSvg(svg, reach, SCALE * 2, toFault).render()) };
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

// Gives every picture its place (x, y) in the smallest sheet that a few tries find.
function pack(job, pictures) {
    const order = pictures.sort((a, b) => b.height - a.height || b.width - a.width);
    const cells = (pixels) => Math.ceil((pixels + 2 * RIM) / GRID);
    const sizes = order.map(({ width, height }) => [cells(width), cells(height)]);
    const side = Math.sqrt(sizes.reduce((sum, [w, h]) => sum + w * h, 0));
    const widest = Math.max(...sizes.map(([w]) => w));
    const tries = [1, 1.03, 1.06, 1.1, 1.15, 1.2, 1.3, 1.4].map((more) => place(sizes, Math.max(widest, Math.ceil(side * more))));
    const { width, height, places } = tries.reduce((best, one) => (one.width * one.height < best.width * best.height ? one : best));
    if (Math.max(width, height) * GRID > LARGEST) throw new Fault(job.file, 1, `the sheet would be ${width * GRID} x ${height * GRID} pixels large; make two of it`);
    order.forEach((picture, i) => Object.assign(picture, { x: places[i][0] * GRID + RIM, y: places[i][1] * GRID + RIM }));
    return { width: width * GRID, height: height * GRID, pixels: Buffer.alloc(width * height * GRID * GRID * 4) };
}

// Each as far up as it fits, in cells of GRID pixels.
function place(sizes, width) {
    const depth = new Array(width).fill(0);
    const places = sizes.map(([w, h]) => {
        let best = [0, Infinity];
        for (let x = 0; x + w <= width; ++x) {
            let y = 0;
            for (let i = x; i < x + w && y < best[1]; ++i) y = Math.max(y, depth[i]);
            if (y < best[1]) best = [x, y];
        }
        depth.fill(best[1] + h, best[0], best[0] + w);
        return best;
    });
    return { width, height: Math.max(...depth), places };
}

function describe(job, sprites) {
    const rows = sprites.map(({ name, picture, pivot, border }) => {
        const { x, y, width, height } = picture;
        const [right, up] = pivot?.map((side) => side * SCALE) ?? picture.pivot ?? [0, 0];
        const point = [0.5 + right / width, 0.5 + up / height].map((part) => Number(part.toFixed(5)));
        const sides = border ? ` border="${border.map((side) => side * SCALE)}"` : '';
        return `    <sprite name="${name}" rect="${x},${y},${width},${height}" pivot="${point}"${sides}/>\n`;
    });
    return `<sheet texture="${path.basename(job.name)}.png" scale="${SCALE}">\n${rows.join('')}</sheet>\n`;
}
