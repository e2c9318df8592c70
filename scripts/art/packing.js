// Packs sprites into a sheet.
import path from 'node:path';
import { Fault } from './fault.js';
import { paste, toPng } from './picture.js';

const RIM = 3; // pixels around each sprite that repeat its edge
const GRID = 4;
const LARGEST = 4096;

// Sprites are { name, picture, pivot, border }, with lengths in units of `scale` pixels. Those that hardly touch the edges of
// their pictures do with less than RIM.
export function writeSheet(job, sprites, scale, name = path.basename(job.name), rim = RIM) {
    const pictures = [...new Set(sprites.map(({ picture }) => picture))];
    const sheet = pack(job, pictures, rim);
    for (const picture of pictures) paste(sheet, picture, rim);
    job.writeBeside(`${name}.png`, toPng(sheet));
    job.writeBeside(`${name}.sheet`, describe(name, sprites, scale));
}

// Gives every picture its place (x, y) in the smallest sheet that some tries find.
function pack(job, pictures, rim) {
    const order = pictures.sort((a, b) => b.height - a.height || b.width - a.width);
    const cells = (pixels) => Math.ceil((pixels + 2 * rim) / GRID);
    const sizes = order.map(({ width, height }) => [cells(width), cells(height)]);
    const side = Math.sqrt(sizes.reduce((sum, [w, h]) => sum + w * h, 0));
    const widest = Math.max(...sizes.map(([w]) => w));
    const widths = Array.from({ length: 41 }, (_, i) => Math.min(LARGEST / GRID, Math.ceil(side * (1 + i / 100))));
    const tries = widths.map((width) => place(sizes, Math.max(widest, width)));
    const { width, height, places } = tries.reduce((best, one) => (one.width * one.height < best.width * best.height ? one : best));
    if (Math.max(width, height) * GRID > LARGEST) throw new Fault(job.file, 1, `the sheet would be ${width * GRID} x ${height * GRID} pixels large; make two of it`);
    order.forEach((picture, i) => Object.assign(picture, { x: places[i][0] * GRID + rim, y: places[i][1] * GRID + rim }));
    return { width: width * GRID, height: height * GRID, pixels: Buffer.alloc(width * height * GRID * GRID * 4) };
}

// Each as far up as it fits, in cells of GRID pixels. What is still free is kept as its largest boxes, which may overlap.
function place(sizes, width) {
    let free = [[0, 0, width, Infinity]];
    let height = 0;
    const places = sizes.map(([w, h]) => {
        const [left, top] = free.filter(([l, t, r, b]) => r - l >= w && b - t >= h).sort((a, b) => a[1] - b[1] || a[0] - b[0])[0];
        free = free.flatMap((box) => around(box, [left, top, left + w, top + h]));
        free = free.filter((box, i) => !free.some((other, k) => holds(other, box) && (k < i || !holds(box, other))));
        height = Math.max(height, top + h);
        return [left, top];
    });
    return { width, height, places };
}

// Boxes are [left, top, right, bottom].
const holds = (outer, inner) => outer[0] <= inner[0] && outer[1] <= inner[1] && outer[2] >= inner[2] && outer[3] >= inner[3];

// What is left of a box beside, above and below a taken one.
function around([l, t, r, b], [left, top, right, bottom]) {
    if (l >= right || r <= left || t >= bottom || b <= top) return [[l, t, r, b]];
    return [[l, t, left, b], [right, t, r, b], [l, t, r, top], [l, bottom, r, b]].filter((box) => box[2] > box[0] && box[3] > box[1]);
}

function describe(sheet, sprites, scale) {
    const rows = sprites.map(({ name, picture, pivot, border }) => {
        const { x, y, width, height } = picture;
        const [right, up] = pivot?.map((side) => side * scale) ?? picture.pivot ?? [0, 0];
        const point = [0.5 + right / width, 0.5 + up / height].map((part) => Number(part.toFixed(5)));
        const sides = border ? ` border="${border.map((side) => side * scale)}"` : '';
        return `    <sprite name="${name}" rect="${x},${y},${width},${height}" pivot="${point}"${sides}/>\n`;
    });
    return `<sheet texture="${sheet}.png" scale="${scale}">\n${rows.join('')}</sheet>\n`;
}
