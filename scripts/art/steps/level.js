// Packs a level, and for the tables also its lesson.
import path from 'node:path';
import { Fault } from '../fault.js';
import { readJson } from '../json.js';
import { callTool } from '../tool.js';

export function make(job) { job.write('.txt', packLevel(job, job.file)); }

export const packLevel = (job, file) => pack(job, 'pack', file);

// The lesson that a level names, in the same form; undefined when it names none.
export function packLesson(job, level) {
    const id = readJson(level, job.read(level).toString()).tutorialId ?? -1;
    if (id < 0) return undefined;
    const file = path.join(job.assets, `Json/InGameTutorial/ingame_tuto_scene_${id}.json`);
    if (!job.read(file)) throw new Fault(level, 1, `there is no lesson ${id}`);
    return pack(job, 'lesson', file);
}

const pack = (job, command, file) => callTool(job, 'levels', [command, file], (finding) => new Fault(file, 1, finding));
