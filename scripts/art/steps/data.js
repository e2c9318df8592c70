// Serves the data files that the game downloads at its start, each under an address that follows its bytes:
// "sound": "Sounds/SoundTable.json". A group whose file the package lacks gets no row.
import path from 'node:path';
import { readJson } from '../json.js';
import { sumOf } from '../store.js';

const EVERYBODY = { deploy: 'DEV,STAGE,SERVICE', market: 'google,onestore', version: '0.0.1', chk: 1 };

export function make(job) {
    const rows = Object.entries(readJson(job.file, job.text)).flatMap(([group, file], place) => {
        const bytes = job.read(path.join(job.target, file));
        if (!bytes) return [];
        const address = `data/${group}.${sumOf(bytes).slice(0, 8)}${path.extname(file)}`;
        job.writeBeside(`served/${address}`, bytes);
        return { id: place + 1, group, url: `{server}/${address}`, ...EVERYBODY };
    });
    job.writeBeside('tables/data_url.json', JSON.stringify(rows));
}
