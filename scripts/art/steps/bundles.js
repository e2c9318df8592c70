// Packs files of the package into the bundles that the game downloads: "friends": ["Figures/Bear", "Prefabs/Friends/"]. A
// device keeps what it has from an address, so a bundle's address changes with its bytes. The manifest beside a bundle is for
// the uploader.
import { createHash } from 'node:crypto';
import zlib from 'node:zlib';
import { Fault } from '../fault.js';
import { readJson } from '../json.js';

export function make(job) {
    const rows = Object.entries(readJson(job.file, job.text)).map(([id, names], place) => {
        const bundle = pack(names.flatMap((name) => {
            const files = job.readMade(name);
            if (!files.length) throw new Fault(job.file, job.text.split('\n').findIndex((line) => line.includes(`"${name}"`)) + 1, `the package has no ${name}`);
            return files;
        }));
        const file = `${id}.${createHash('md5').update(bundle).digest('hex').slice(0, 8)}.bundle`;
        job.writeBeside(`served/assetbundles/aos/${file}`, bundle);
        job.writeBeside(`served/assetbundles/aos/${file}.manifest`, `CRC: ${crc(bundle)}\n`);
        return { index: place + 1, id, path: file, market: 'google,onestore', version: '0.0.1', chk: 1 };
    });
    job.writeBeside('tables/assetbundle_url.json', JSON.stringify(rows));
}

// The form that src/engine/files/Bundle.cpp reads.
function pack(files) {
    const list = files.map(([file, bytes]) => `${bytes.length} ${file}\n`).join('');
    const rest = Buffer.concat([Buffer.from(`${list}\n`), ...files.map(([, bytes]) => bytes)]);
    return Buffer.concat([Buffer.from(`bundle 1 ${crc(rest).toString(16).padStart(8, '0')}\n`), rest]);
}

// CRC-32, which gzip puts behind what it packs.
const crc = (bytes) => zlib.gzipSync(bytes, { level: 0 }).subarray(-8).readUInt32LE();
