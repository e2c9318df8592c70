// A font is named by a line "package file": a file of an npm package, or of a Debian package under /usr/share/fonts.
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import zlib from 'node:zlib';
import { Fault } from '../fault.js';

const FOLDERS = [fileURLToPath(new URL('../node_modules/', import.meta.url)), '/usr/share/fonts/'];

export function make(job) {
    const name = job.text.replace(/^#.*\n/gm, '').trim();
    const file = FOLDERS.map((folder) => path.join(folder, name)).find((place) => fs.existsSync(place));
    if (!file) throw new Fault(job.file, 1, `there is no font "${name}" in ${FOLDERS.join(' or ')}`);
    const bytes = job.read(file);
    job.write('.ttf', bytes.toString('latin1', 0, 4) === 'wOFF' ? unpack(bytes) : bytes);
}

// A web font is a TrueType font with deflated tables.
export function unpack(woff) {
    const count = woff.readUInt16BE(12);
    const head = Buffer.alloc(12 + count * 16);
    woff.copy(head, 0, 4, 8);
    head.writeUInt16BE(count, 4);
    const power = Math.floor(Math.log2(count));
    head.writeUInt16BE(16 << power, 6);
    head.writeUInt16BE(power, 8);
    head.writeUInt16BE(count * 16 - (16 << power), 10);
    const parts = [head];
    let place = head.length;
    for (let i = 0; i < count; ++i) {
        const entry = 44 + i * 20;
        const [start, packed, length] = [4, 8, 12].map((field) => woff.readUInt32BE(entry + field));
        const data = woff.subarray(start, start + packed);
        const table = Buffer.alloc((length + 3) & ~3);
        (packed < length ? zlib.inflateSync(data) : data).copy(table);
        woff.copy(head, 12 + i * 16, entry, entry + 4);
        woff.copy(head, 16 + i * 16, entry + 16, entry + 20);
        head.writeUInt32BE(place, 20 + i * 16);
        head.writeUInt32BE(length, 24 + i * 16);
        parts.push(table);
        place += table.length;
    }
    return Buffer.concat(parts);
}
