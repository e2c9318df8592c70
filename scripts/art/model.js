// Renders a model with POV-Ray, as the town is seen. The camera and the light stand in the models' kit.inc.
import { execFile } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';
import { cut, visiblePart } from './picture.js';
import { inOwnFolder, kept } from './store.js';

// Pixels for each unit of the world: sharp on a screen 1080 pixels high, with the camera at its closest.
export const SCALE = 9 / 8;
export const SHADOW_SCALE = 1 / 3;
// One unit of a model is a cell and a half.
export const UNIT = 1.5 * 68 / Math.SQRT2;

// All that a model may fill, in units of the world around its foot: left, bottom, right, top.
const ROOM = [-480, -240, 480, 720];
// Cool enough not to turn green on sand.
const SHADE = [44, 66, 82];

// What POV-Ray says of a mistake.
export class ModelFault extends Error {}

// A model is { files: { name: text }, values: ['Asleep=1'] }; its first file includes the others. A picture's `foot` is
// the pixel on which the model stands.
export function renderModel(model, onWork) {
    return kept(import.meta.url, ['model', model], async () => {
        onWork();
        return trimmed(await render(model, await findBox(model), SCALE, ['+UA', '+A0.15', '+AM2', '+R2']));
    });
}

// The model stands unseen on white ground; the darker a pixel gets, the more the shadow covers there.
export function renderShadow(model) {
    return kept(import.meta.url, ['shadow', model], async () => {
        const [left, bottom, right, top] = await findBox(model);
        const box = [left - 60, bottom - 42, right + 60 + top / 2, top / 2 + 90];
        const picture = await render(model, box, SHADOW_SCALE, ['Declare=Shadow=1', '-A']);
        const { width, height, pixels } = picture;
        const light = Float32Array.from({ length: width * height }, (_, i) => pixels[i * 4 + 1] / pixels[1]);
        for (let y = 0; y < height; ++y) {
            for (let x = 0; x < width; ++x) {
                const rim = Math.min(1, Math.min(x, y, width - 1 - x, height - 1 - y) / 6);
                const cover = Math.max(0, 0.975 - blurred(light, width, height, x, y)) * 1.55 * rim;
                pixels.set([...SHADE, Math.round(255 * Math.min(0.62, cover))], (y * width + x) * 4);
            }
        }
        return trimmed(picture);
    });
}

function blurred(values, width, height, x, y) {
    let sum = 0;
    for (const dy of [-1, 0, 0, 1]) {
        for (const dx of [-1, 0, 0, 1]) sum += values[Math.min(height - 1, Math.max(0, y + dy)) * width + Math.min(width - 1, Math.max(0, x + dx))];
    }
    return sum / 16;
}

// A glance without light tells how much of the room is worth the fine work.
function findBox(model) {
    return kept(import.meta.url, ['box', model], async () => {
        const [left, top, right, bottom] = visiblePart(await render(model, ROOM, 1 / 3, ['+UA', '+Q0', '-A']));
        if (right <= left) throw new ModelFault(`${Object.keys(model.files)[0]}:1: nothing of it can be seen`);
        return [ROOM[0] + left * 3 - 9, ROOM[3] - bottom * 3 - 9, ROOM[0] + right * 3 + 9, ROOM[3] - top * 3 + 9];
    });
}

function trimmed(picture) {
    const [left, top, right, bottom] = visiblePart(picture).map((side, i) => Math.min(i % 2 ? picture.height : picture.width, Math.max(0, side + (i < 2 ? -1 : 1))));
    return { ...cut(picture, left, top, right, bottom), foot: [picture.foot[0] - left, picture.foot[1] - top] };
}

function render({ files, values }, box, scale, switches) {
    const sides = box.map((side) => Math.round(side * scale));
    const [left, bottom, right, top] = sides;
    const [width, height] = [right - left, top - bottom];
    const view = ['ViewLeft', 'ViewBottom', 'ViewRight', 'ViewTop'].map((side, i) => `${side}=${sides[i] / scale / UNIT}`);
    return inOwnFolder(async (folder) => {
        for (const [name, text] of Object.entries(files)) fs.writeFileSync(path.join(folder, name), text);
        const words = [`+I${Object.keys(files)[0]}`, '+O-', '+FT', '-D', '-V', '+WT4', `+W${width}`, `+H${height}`, 'File_Gamma=sRGB',
            ...[...view, ...values].map((value) => `Declare=${value}`), ...switches];
        return { ...readTarga(await callPovray(words, folder)), foot: [-left, top] };
    });
}

// The picture comes through a pipe: on a full disk its end could be missing, and POV-Ray report success. It gives up when
// other work keeps its threads from starting in time: then it is called again.
async function callPovray(words, cwd, triesLeft = 20) {
    const options = { cwd, encoding: 'buffer', maxBuffer: 1 << 28 };
    const [error, picture, told] = await new Promise((resolve) => execFile('povray', words, options, (failure, out, text) => resolve([failure, out, String(text)])));
    if (!error) return picture;
    if (triesLeft && told.includes('Timed out waiting for worker thread startup')) return callPovray(words, cwd, triesLeft - 1);
    const [, file, line, what] = told.replace(/\n /g, ' ').match(/File:? '([^']*)' line (\d+): Parse Error: (.*)/) ?? [];
    throw what ? new ModelFault(`${file}:${line}: ${what}`) : error;
}

// Unpacked, rows from the top, blue first.
function readTarga(bytes) {
    const [width, height, step] = [bytes.readUInt16LE(12), bytes.readUInt16LE(14), bytes[16] / 8];
    const pixels = Buffer.alloc(width * height * 4);
    for (let to = 0, from = 18 + bytes[0]; to < pixels.length; to += 4, from += step) {
        pixels[to] = bytes[from + 2];
        pixels[to + 1] = bytes[from + 1];
        pixels[to + 2] = bytes[from];
        pixels[to + 3] = step === 4 ? bytes[from + 3] : 255;
    }
    return { width, height, pixels };
}
