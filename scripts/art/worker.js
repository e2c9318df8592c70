// Runs one step after another. build.js starts several of these processes, which work side by side.
import fs from 'node:fs';
import path from 'node:path';
import { Fault } from './fault.js';
import { stampOf } from './stamp.js';

const [assets, target, cache] = process.argv.slice(2);

// What a step is given: its source, and the ways to read other files and to write results beside its name.
class Job {
    constructor(source) {
        this.file = path.join(assets, source);
        this.assets = assets;
        this.target = target;
        this.cache = cache;
        this.name = source.replace(/\.\w+$/, '');
        this.inputs = {};
        this.outputs = [];
        this.note(this.file);
    }

    get text() { return fs.readFileSync(this.file, 'utf8'); }

    // Before it is read: whoever saves it while this works gets it made again.
    note(file) { this.inputs[path.relative('', file)] ??= stampOf(file); }

    // A file's bytes, or undefined. The result is made again when that file changes, comes or goes.
    read(file) {
        this.note(file);
        return fs.existsSync(file) ? fs.readFileSync(file) : undefined;
    }

    // What other steps have made of a name, or below a folder ("Prefabs/Town/"), as [file, bytes]. Only for a step that
    // runs after them.
    readMade(name) {
        const isFolder = name.endsWith('/');
        const folder = isFolder ? name : path.dirname(name);
        this.note(path.join(target, folder));
        const entries = fs.existsSync(path.join(target, folder)) ? fs.readdirSync(path.join(target, folder), { withFileTypes: true }) : [];
        return entries.sort((a, b) => (a.name < b.name ? -1 : 1)).flatMap((entry) => {
            const file = path.join(folder, entry.name);
            if (entry.isDirectory()) return isFolder ? this.readMade(`${file}/`) : [];
            return isFolder || file.replace(/\.\w+$/, '') === name ? [[file, this.read(path.join(target, file))]] : [];
        });
    }

    // What is told should the work on that line end the process.
    begin(line, what) { if (process.connected) process.send({ begun: `${this.file}:${line}: ${what}` }); }

    write(extension, bytes) { this.writeBeside(path.basename(this.name) + extension, bytes); }

    writeBeside(file, bytes) {
        // Without build.js nobody wants the results, and the next build may be writing them.
        if (!process.connected) process.exit();
        const output = path.join(path.dirname(this.name), file);
        fs.mkdirSync(path.dirname(path.join(target, output)), { recursive: true });
        fs.writeFileSync(path.join(target, output), bytes);
        this.outputs.push(output);
    }
}

process.on('message', async ({ source, step }) => {
    const job = new Job(source);
    try {
        const { make } = await import(`./steps/${step}.js`);
        await make(job);
        process.send({ inputs: job.inputs, outputs: job.outputs });
    } catch (error) {
        process.send({ fault: error instanceof Fault ? error.message : `${job.file}: ${error.stack}` });
    }
});
