// Runs steps one after another beside its brothers.
import fs from 'node:fs';
import path from 'node:path';
import { Fault } from './fault.js';

const [assets, target, cache] = process.argv.slice(2);

// What a step is given: its source, and the ways to read other files and to write results beside its name.
class Job {
    constructor(source) {
        this.file = path.join(assets, source);
        this.assets = assets;
        this.cache = cache;
        this.name = source.replace(/\.\w+$/, '');
        this.inputs = new Set([this.file]);
        this.outputs = [];
    }

    get text() { return fs.readFileSync(this.file, 'utf8'); }

    // A file's bytes, or undefined. The result is made again when that file changes, comes or goes.
    read(file) {
        this.inputs.add(file);
        return fs.existsSync(file) ? fs.readFileSync(file) : undefined;
    }

    // What other steps have made of a name, as [file, bytes]. Only for a step that runs after them.
    readMade(name) {
        const folder = path.join(target, path.dirname(name));
        const files = fs.existsSync(folder) ? fs.readdirSync(folder).sort() : [];
        return files.filter((file) => file.replace(/\.\w+$/, '') === path.basename(name))
            .map((file) => [path.join(path.dirname(name), file), this.read(path.join(folder, file))]);
    }

    write(extension, bytes) { this.writeBeside(path.basename(this.name) + extension, bytes); }

    writeBeside(file, bytes) {
        const output = path.join(path.dirname(this.name), file);
        fs.mkdirSync(path.dirname(path.join(target, output)), { recursive: true });
        fs.writeFileSync(path.join(target, output), bytes);
        this.outputs.push(output);
    }

    // A place in the cache of which nobody else knows.
    keep(extension) { return path.join(cache, this.name.replaceAll('/', '.') + extension); }
}

process.on('message', async ({ source, step }) => {
    const job = new Job(source);
    try {
        const { make } = await import(`./steps/${step}.js`);
        await make(job);
        process.send({ inputs: [...job.inputs], outputs: job.outputs });
    } catch (error) {
        process.send({ fault: error instanceof Fault ? error.message : `${job.file}: ${error.stack}` });
    }
});
