// Finds drawings by name: our own under assets/drawings/, then those of the package fluent-emoji.
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { Fault } from './fault.js';
import { readValue, writeValue } from './store.js';

const PACKAGE = fileURLToPath(new URL('node_modules/@iconify-json/fluent-emoji/icons.json', import.meta.url));

// The package is one file of 100 MB. Where each drawing lies in it is noted once.
export function indexDrawings(cache) {
    const place = indexIn(cache);
    const stamp = fs.statSync(PACKAGE).size;
    if (readValue(place)?.stamp === stamp) return;
    const bytes = fs.readFileSync(PACKAGE);
    const spans = {};
    for (let start = bytes.indexOf('\n\t\t"'); start >= 0;) {
        const next = bytes.indexOf('\n\t\t"', start + 1);
        const name = bytes.toString('latin1', start + 4, bytes.indexOf('"', start + 4));
        spans[name] = [start, bytes.indexOf('\n\t\t}', start) + 4 - start];
        start = next;
    }
    writeValue(place, { stamp, spans });
}

const indexIn = (cache) => path.join(cache, 'drawings');
let spans;

// A drawing as { body, x, y, width, height }: SVG elements and the part of their plane that counts.
export function findDrawing(job, layer, line) {
    if (layer.model) return layer.model;
    const own = path.join(job.assets, 'drawings', `${layer.drawing}.svg`);
    const text = job.read(own)?.toString();
    if (text) return fillIn(own, text, layer);

    spans ??= readValue(indexIn(job.cache)).spans;
    if (!spans[layer.drawing]) {
        const near = Object.keys(spans).filter((name) => name.includes(layer.drawing) || layer.drawing.includes(name));
        throw new Fault(job.file, line, `there is no drawing "${layer.drawing}"${near.length ? `; there is ${near.slice(0, 8).join(', ')}` : ''}`);
    }
    const [start, length] = spans[layer.drawing];
    const bytes = Buffer.alloc(length);
    const file = fs.openSync(PACKAGE);
    fs.readSync(file, bytes, 0, length, start);
    fs.closeSync(file);
    const { body, width = 32, height = 32 } = Object.values(JSON.parse(`{${bytes}}`))[0];
    return { body, x: 0, y: 0, width, height };
}

// Our own drawings are templates: {…} is a JavaScript expression of the drawing's size (w, h), the data-… values
// of its <svg> element, and the values that the recipe gives in their place.
function fillIn(file, text, layer) {
    const lineAt = (place) => text.slice(0, place).split('\n').length;
    const root = text.match(/<svg\b[^>]*>/);
    if (!root) throw new Fault(file, 1, 'there is no <svg> element');
    const attribute = (name) => root[0].match(new RegExp(`\\s${name}="([^"]*)"`))?.[1];
    const values = Object.fromEntries([...root[0].matchAll(/\sdata-(\w+)="([^"]*)"/g)].map(([, name, value]) => [name, value]));
    for (const name of Object.keys(layer.values)) {
        if (!(name in values)) throw new Fault(file, 1, `the drawing has no data-${name} that a recipe could change`);
    }
    const w = layer.width ?? Number(attribute('width'));
    const h = layer.height ?? Number(attribute('height'));
    if (!w || !h) throw new Fault(file, 1, 'the <svg> element needs a width and a height');
    Object.assign(values, layer.palette, layer.values, { w, h });
    for (const [name, value] of Object.entries(values)) if (value !== '' && !isNaN(value)) values[name] = Number(value);

    const start = root.index + root[0].length;
    const body = text.slice(start, text.lastIndexOf('</svg>')).replace(/\{([^}]*)\}/g, (_, expression, place) => {
        try {
            return new Function(...Object.keys(values), `return ${expression}`)(...Object.values(values));
        } catch (error) {
            throw new Fault(file, lineAt(start + place), `{${expression}}: ${error.message}`);
        }
    });
    for (const [, id] of body.matchAll(/url\(#([^)]+)\)/g)) {
        if (!body.includes(`id="${id}"`)) throw new Fault(file, lineAt(text.indexOf(`url(#${id})`)), `nothing has the id "${id}"`);
    }
    const [x, y, width, height] = attribute('viewBox')?.split(/[\s,]+/).map(Number) ?? [0, 0, w, h];
    return { body, x, y, width, height, file, firstLine: lineAt(start) };
}

// Turns the colours of a drawing by degrees around the colour circle, and makes them richer or lighter (1 changes
// nothing). Worked out in OKLCH, where a turned colour stays as bright as it was.
export function turnColours(body, { hue = 0, rich = 1, light = 1 }) {
    if (hue === 0 && rich === 1 && light === 1) return body;
    return body.replace(/#([0-9a-f]{6}|[0-9a-f]{3})\b(?!\))/gi, (_, hex) => {
        if (hex.length === 3) hex = [...hex].map((digit) => digit + digit).join('');
        const rgb = [0, 2, 4].map((i) => linear(parseInt(hex.slice(i, i + 2), 16) / 255));
        const lms = LMS.map((row) => Math.cbrt(dot(row, rgb)));
        const [l, a, b] = LAB.map((row) => dot(row, lms));
        const chroma = Math.hypot(a, b) * rich;
        const angle = Math.atan2(b, a) + (hue * Math.PI) / 180;
        return toHex(Math.min(1, l * light), chroma, angle);
    });
}

// Colours that no screen can show get less rich until one can.
function toHex(l, chroma, angle) {
    for (;; chroma *= 0.96) {
        const lab = [l, chroma * Math.cos(angle), chroma * Math.sin(angle)];
        const lms = LAB_BACK.map((row) => dot(row, lab) ** 3);
        const rgb = RGB.map((row) => dot(row, lms));
        if (chroma > 0.001 && rgb.some((part) => part < -0.002 || part > 1.002)) continue;
        return `#${rgb.map((part) => Math.round(255 * curved(Math.min(1, Math.max(0, part)))).toString(16).padStart(2, '0')).join('')}`;
    }
}

const dot = (a, b) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
const linear = (c) => (c <= 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4);
const curved = (c) => (c <= 0.0031308 ? c * 12.92 : 1.055 * c ** (1 / 2.4) - 0.055);
const LMS = [[0.4122214708, 0.5363325363, 0.0514459929], [0.2119034982, 0.6806995451, 0.1073969566], [0.0883024619, 0.2817188376, 0.6299787005]];
const LAB = [[0.2104542553, 0.793617785, -0.0040720468], [1.9779984951, -2.428592205, 0.4505937099], [0.0259040371, 0.7827717662, -0.808675766]];
const LAB_BACK = [[1, 0.3963377774, 0.2158037573], [1, -0.1055613458, -0.0638541728], [1, -0.0894841775, -1.291485548]];
const RGB = [[4.0767416621, -3.3077115913, 0.2309699292], [-1.2684380046, 2.6097574011, -0.3413193965], [-0.0041960863, -0.7034186147, 1.707614701]];
