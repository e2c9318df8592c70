// The pictures that the map editor shows. They lie beside the package, not in it.
import fs from 'node:fs';
import path from 'node:path';
import { toPng } from './picture.js';

// The editor holds a picture by the middle of its lower edge; the map's tile set of things is shifted down by so much.
const BELOW_FOOT = 160;

// With one pixel for each unit.
export function writeEditorPicture(job, name, { width, height, pixels, foot: [footX, footY] }, scale, below = BELOW_FOOT) {
    const half = Math.ceil(Math.max(footX, width - footX) / scale);
    const above = Math.max(0, Math.ceil(footY / scale));
    const small = { width: half * 2, height: above + below, pixels: Buffer.alloc(half * 2 * (above + below) * 4) };
    for (let y = 0, to = 0; y < small.height; ++y) {
        const row = Math.floor(footY + (y + 0.5 - above) * scale);
        for (let x = 0; x < small.width; ++x, to += 4) {
            const column = Math.floor(footX + (x + 0.5 - half) * scale);
            if (row >= 0 && row < height && column >= 0 && column < width) small.pixels.writeUInt32LE(pixels.readUInt32LE((row * width + column) * 4), to);
        }
    }
    fs.mkdirSync(path.join(job.cache, 'editor'), { recursive: true });
    fs.writeFileSync(path.join(job.cache, 'editor', `${name}.png`), toPng(small));
}
