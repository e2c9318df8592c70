// Levels are packed by the game's own code, which refuses what it could not play.
import { spawnSync } from 'node:child_process';
import path from 'node:path';
import { Fault } from '../fault.js';

export function make(job) { job.write('.txt', packLevel(job, job.file)); }

export function packLevel(job, file) {
    const tool = path.join(path.dirname(job.cache), 'levels');
    const { status, stdout, stderr } = spawnSync(tool, ['pack', file]);
    if (status !== 0) throw new Fault(file, 1, String(stderr).trim());
    return stdout;
}
