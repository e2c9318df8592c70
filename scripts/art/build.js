// Makes the package that the game reads:  node build.js ASSETS PACKAGE
// Each file of assets/ is made into something at the same place in the package, by the step that its kind names.
// Only what changed is made again; a fault stops the build with its file and line.
import { fork } from 'node:child_process';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { indexDrawings } from './drawings.js';
import { stampOf } from './stamp.js';
import { forgetUnused, readValue, versionOf, writeValue } from './store.js';

// The kinds of files, slow ones first. To pack a kind in a way of its own, write steps/NAME.js and name it here.
const STEPS = [
    [/^drawings\/|^Town\/models\/|\.(md|lua)$/, null],
    [/\.models$/, 'models'],
    [/\.abc$/, 'score'],
    [/^served\/.*\.art$/, 'pictures'],
    [/\.art$/, 'sheet'],
    [/\.font$/, 'font'],
    [/^levels\/.*\.txt$/, 'level'],
    [/\.story$/, 'story'],
    [/^tables\/.*\.json$/, 'table'],
    [/^texts\.json$/, 'texts'],
    [/^Json\/TiledWorldMap\/.*\.json$/, 'map'],
    [/^bundles\.json$/, 'bundles'],
    [/^data_files\.json$/, 'data'],
    [/\.(xml|clip|machine|figure|material|json|html)$/, 'copy'],
];
// These read what others have made, and run in later rounds.
const ROUNDS = { map: 1, bundles: 2, data: 2 };

const [assets, target] = process.argv.slice(2);
const cache = `${target}.cache`;
const here = path.dirname(fileURLToPath(import.meta.url));

const stamps = new Map();
// What no source gives is removed from the package: so it can't be a folder that holds other things.
if (!fs.existsSync(cache) && fs.existsSync(target) && fs.readdirSync(target).length) {
    console.error(`Without ${cache} nobody knows whether ${target} holds other things than a package. Delete or move it.`);
    process.exit(1);
}
for (const folder of [cache, target]) fs.mkdirSync(folder, { recursive: true });
// What the last run made: { source: { version, inputs: { path: stamp }, outputs: [path in the package] } }.
const record = path.join(cache, 'made');
const made = readValue(record) ?? {};
const remember = () => writeValue(record, made);
indexDrawings(cache);

const faults = [];
const sources = filesBelow(assets).map((source) => {
    const order = STEPS.findIndex(([kind]) => kind.test(source));
    if (order < 0) faults.push(`${path.join(assets, source)}: no step of scripts/art/build.js makes anything of this kind of file`);
    return { source, order, step: STEPS[order]?.[1] };
});
for (const source of Object.keys(made)) if (!fs.existsSync(path.join(assets, source))) delete made[source];

for (const round of [0, 1, 2]) if (round === 0 || !faults.length) await makeAll(({ step }) => (ROUNDS[step] ?? 0) === round);

remember();
forgetUnused();
for (const fault of faults.sort()) console.error(fault);
process.exit(faults.length ? 1 : 0);

function filesBelow(folder) {
    return fs.readdirSync(folder, { withFileTypes: true }).sort((a, b) => (a.name < b.name ? -1 : 1)).flatMap((entry) => {
        if (entry.name === 'node_modules' || entry.name.startsWith('.')) return [];
        if (!entry.isDirectory()) return [entry.name];
        return filesBelow(path.join(folder, entry.name)).map((file) => path.join(entry.name, file));
    });
}

// A change to a step's script makes only that step's results anew.
function versionOfStep(step) {
    return ['worker.js', `steps/${step}.js`].map((script) => versionOf(new URL(script, import.meta.url))).join();
}

function isFresh({ source, step }) {
    const last = made[source];
    return last?.version === versionOfStep(step) && last.outputs.every((output) => fs.existsSync(path.join(target, output)))
        && Object.entries(last.inputs).every(isUnchanged);
}

// Many are made from the same files.
function isUnchanged([file, stamp]) {
    if (!stamps.has(file)) stamps.set(file, stampOf(file));
    return stamps.get(file) === stamp;
}

async function makeAll(isMeant) {
    stamps.clear(); // The last round may have changed what this one reads.
    const waiting = sources.filter((job) => job.step && isMeant(job) && !isFresh(job)).sort((a, b) => a.order - b.order);
    const total = waiting.length;
    // Should the work fail or be interrupted, nothing that it had begun to change counts as fresh.
    for (const { source } of waiting) delete made[source]?.version;
    if (total) remember();
    const next = () => {
        if (total >= 50 && waiting.length % 50 === 1) console.log(`Making pictures and sounds: ${total - waiting.length} of ${total}`);
        return waiting.shift();
    };
    await Promise.all(Array.from({ length: Math.min(os.cpus().length, total) }, () => work(next)));
    forgetOutdated();
}

// What no source gives any more, and what an interrupted build had begun, goes.
function forgetOutdated() {
    const given = new Set(Object.values(made).flatMap(({ outputs }) => outputs));
    for (const file of filesBelow(target)) if (!given.has(file)) fs.rmSync(path.join(target, file));
}

// Workers are processes: a renderer that breaks down takes only its own work with it.
async function work(next) {
    let worker;
    let done;
    let begun;
    for (let job = next(); job; job = next()) {
        begun = `${path.join(assets, job.source)}: step "${job.step}"`;
        if (!worker) {
            worker = fork(path.join(here, 'worker.js'), [assets, target, cache]);
            worker.on('message', (told) => (told.begun ? ({ begun } = told) : done(told)));
            // Unlike "exit", this comes after all that it has told.
            worker.on('disconnect', () => done({ fault: `${begun} broke down`, ended: true }));
        }
        const { fault, ended, inputs, outputs } = await new Promise((resolve) => {
            done = resolve;
            worker.send(job);
        });
        if (ended) worker = undefined;
        if (fault) faults.push(fault);
        else made[job.source] = { version: versionOfStep(job.step), inputs, outputs };
    }
    worker?.disconnect();
}
