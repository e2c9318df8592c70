// Joins the story's scripts into the one enciphered text that the game downloads. X.story lists them in their order.
import { createCipheriv } from 'node:crypto';
import path from 'node:path';
import { Fault } from '../fault.js';

export function make(job) {
    const scripts = job.text.split('\n').flatMap((line, place) => {
        const name = line.replace(/#.*/, '').trim();
        const text = name && job.read(path.join(path.dirname(job.file), name));
        if (text === undefined) throw new Fault(job.file, place + 1, `there is no ${name}`);
        // What a file calls local stays its own.
        return name ? `do ${text}\nend` : [];
    });
    const phrase = JSON.parse(job.read(path.join(job.assets, 'BuildSettings.json'))).script_key;
    const cipher = createCipheriv('aes-256-ecb', phrase.padEnd(32, phrase).slice(0, 32), null);
    job.write('.txt', Buffer.concat([cipher.update(scripts.join('\n')), cipher.final()]).toString('base64'));
}
