// Joins the story's scripts into the one enciphered text that the game downloads. X.story lists them in their order.
import { createCipheriv } from 'node:crypto';
import path from 'node:path';
import { Fault } from '../fault.js';
import { callTool } from '../tool.js';

export function make(job) {
    const files = [];
    const scripts = job.text.split('\n').flatMap((line, place) => {
        const name = line.replace(/#.*/, '').trim();
        if (!name) return [];
        files.push(path.join(path.dirname(job.file), name));
        const text = job.read(files.at(-1));
        if (text === undefined) throw new Fault(job.file, place + 1, `there is no ${name}`);
        // What a file calls local stays its own.
        return `do ${text}\nend`;
    });
    callTool(job, 'levels', ['scripts', ...files], (finding) => {
        const [, file, line, what] = /^(.*?):(\d+): (.*)/.exec(finding) ?? [, job.file, 1, finding];
        return new Fault(file, line, what);
    });
    const phrase = JSON.parse(job.read(path.join(job.assets, 'BuildSettings.json'))).script_key;
    const cipher = createCipheriv('aes-256-ecb', phrase.padEnd(32, phrase).slice(0, 32), null);
    job.write('.txt', Buffer.concat([cipher.update(scripts.join('\n')), cipher.final()]).toString('base64'));
}
