// What is slow to make is kept by its content, outside the build folder: other work trees and later builds find it there.
import { createHash } from 'node:crypto';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import v8 from 'node:v8';

// Not below XDG_CACHE_HOME: people set that to give the game a fresh device.
const STORE = process.env.ART_STORE ?? path.join(os.homedir(), '.cache', 'game-art');
const DAYS_UNUSED = 30;

export const sumOf = (bytes) => createHash('md5').update(bytes).digest('hex');

// What `make` gives. `script` is the import.meta.url of the script that does the work, `key` all else that the result
// depends on. Of several who want the same at once, one makes it and the others wait.
export async function kept(script, key, make) {
    const file = path.join(STORE, sumOf(JSON.stringify([versionOf(script), key])));
    fs.mkdirSync(STORE, { recursive: true });
    for (;;) {
        const found = readValue(file);
        if (found) return found;
        if (claim(`${file}.lock`)) break;
        await sleep(100);
    }
    try {
        const result = readValue(file) ?? await make();
        writeValue(file, result);
        return result;
    } finally {
        fs.rmSync(`${file}.lock`, { force: true });
    }
}

// What is missing or can't be read is undefined, and made again.
export function readValue(file) {
    try {
        const value = v8.deserialize(fs.readFileSync(file));
        fs.utimesSync(file, new Date(), new Date());
        return value;
    } catch {
        return undefined;
    }
}

export const writeValue = (file, value) => writeWhole(file, v8.serialize(value));

// Others never see half of the file, and neither an interruption nor a full disk leaves one.
export function writeWhole(file, bytes) {
    const begun = `${file}.${process.pid}`;
    try {
        fs.writeFileSync(begun, bytes);
        fs.renameSync(begun, file);
    } finally {
        fs.rmSync(begun, { force: true });
    }
}

// For the files that other programs read and write.
export async function inOwnFolder(work) {
    const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'art-'));
    try {
        return await work(folder);
    } finally {
        fs.rmSync(folder, { recursive: true });
    }
}

// Changes with a script, with those of ours that it imports, and with the packages.
const versions = {};
export function versionOf(script) {
    if (versions[script]) return versions[script];
    const all = new Set([new URL('package-lock.json', import.meta.url).href, String(script)]);
    const texts = [];
    for (const one of all) {
        texts.push(fs.readFileSync(fileURLToPath(one), 'utf8'));
        for (const [, other] of texts.at(-1).matchAll(/^import .* from '(\..*)';$/gm)) all.add(new URL(other, one).href);
    }
    return (versions[script] = sumOf(texts.join()));
}

export function forgetUnused() {
    for (const name of fs.existsSync(STORE) ? fs.readdirSync(STORE) : []) {
        const used = fs.statSync(path.join(STORE, name), { throwIfNoEntry: false })?.mtimeMs;
        if (Date.now() - used > DAYS_UNUSED * 24 * 3600e3) fs.rmSync(path.join(STORE, name), { force: true });
    }
}

// A lock names the process that holds it, and ends with it. Should two get it, both make the same: no harm is done.
function claim(lock) {
    try {
        fs.writeFileSync(lock, nameOf(process.pid), { flag: 'wx' });
        return true;
    } catch (error) {
        if (error.code !== 'EEXIST') throw error;
    }
    try {
        const holder = fs.readFileSync(lock, 'utf8');
        if (holder === nameOf(parseInt(holder))) return false;
    } catch {
        // The lock has gone, or that process.
    }
    fs.rmSync(lock, { force: true });
    return false;
}

// Its number and the time of its start: after a restart of the machine, another process may have the number.
const nameOf = (pid) => `${pid} ${fs.readFileSync(`/proc/${pid}/stat`, 'latin1').split(') ').pop().split(' ')[19]}`;
