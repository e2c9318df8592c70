// Makes the game's map of the editor's, by the game's own code, and beside it the sheet "Ground" with the tiles that it needs.
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { writeEditorPicture } from '../editor.js';
import { Fault } from '../fault.js';
import { GROUNDS, SCALE, paintTile, paintTiles } from '../ground.js';
import { readJson } from '../json.js';
import { writeSheet } from '../packing.js';
import { kept } from '../store.js';
import { callTool } from '../tool.js';

const TOOL_SOURCES = ['../../maps/', '../../../src/tools/map/'].map((folder) => fileURLToPath(new URL(folder, import.meta.url)));

export async function make(job) {
    readJson(job.file, job.text);
    // The tool reads the table and the bodies, and may itself have changed.
    job.readMade('tables/world_structure');
    job.readMade('Town/');
    for (const folder of TOOL_SOURCES) for (const file of fs.readdirSync(folder)) job.read(path.join(folder, file));

    const written = callTool(job, 'maps', [job.file, job.target], (findings) => {
        const finding = findings.split('\n')[0];
        const name = finding.match(/^"?(\w+)/)?.[1];
        return new Fault(job.file, job.text.split('\n').findIndex((line) => line.replaceAll(' ', '').includes(`"name":"${name}"`)) + 1 || 1, finding);
    });
    const [map, ...names] = written.trim().split('\n');
    const unknown = names.join('').match(new RegExp(`[^${Object.keys(GROUNDS).join('')}_\\d]`));
    if (unknown) throw new Fault(job.file, 1, `scripts/art/ground.js paints no ground with the letter "${unknown}"`);
    job.write('.txt', map);
    job.write('.json', job.text);

    const tiles = await kept(new URL('../ground.js', import.meta.url), names, () => paintTiles(names));
    // A border says that a tile may be stretched: the game lays whole strips of plain ground at once.
    const laid = tiles.map((tile) => (isPlain(tile.picture) ? { ...tile, border: [1, 1, 1, 1] } : tile));
    // The game draws tiles twice as large as they are.
    writeSheet(job, laid, SCALE * 2, 'Ground', 1);
    for (const [letter, { name }] of Object.entries(GROUNDS)) {
        const picture = paintTile(letter.repeat(9));
        writeEditorPicture(job, name, { ...picture, foot: [picture.width / 2, picture.height / 2] }, SCALE, 20);
    }
}

// Whether all that can be seen of it has one colour.
function isPlain({ pixels }) {
    const colours = new Uint32Array(pixels.buffer.slice(pixels.byteOffset, pixels.byteOffset + pixels.length));
    return new Set(colours.filter((colour) => colour !== 0)).size === 1;
}
