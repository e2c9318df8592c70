// Levels are packed by the game's own code, which refuses what it could not play.
import { spawnSync } from 'node:child_process';
import path from 'node:path';
import { Fault } from '../fault.js';
import { readJson } from '../json.js';

export function make(job) { job.write('.txt', packLevel(job, job.file)); }

export const packLevel = (job, file) => pack(job, 'pack', file);

// The lesson that a level names, in the same form; undefined when it names none.
export function packLesson(job, level) {
    const id = readJson(level, job.read(level).toString()).tutorialId ?? -1;
    if (id < 0) return undefined;
    const file = path.join(job.assets, `Json/InGameTutorial/ingame_tuto_scene_${id}.json`);
    if (!job.read(file)) throw new Fault(level, 1, `there is no lesson ${id}`);
    return pack(job, 'lesson', file).toString();
}

function pack(job, command, file) {
    const tool = path.join(path.dirname(job.cache), 'levels');
    const { status, stdout, stderr } = spawnSync(tool, [command, file]);
    if (status !== 0) throw new Fault(file, 1, String(stderr).trim());
    return stdout;
}
