// The server's tables are lists of rows. What most rows share stands once, under "all"; {column} in it is the row's own
// value there:
//   { "all": { "id": "STAGE_{number}", "chk": 1 }, "rows": [ { "number": 1 }, { "number": 2, "chk": 0 } ] }
// A row with a "level" gets that level, packed, as its "data", and the level's lesson as its "tutorial_data".
import path from 'node:path';
import { Fault } from '../fault.js';
import { readJson } from '../json.js';
import { packLesson, packLevel } from './level.js';

export function make(job) {
    const table = readJson(job.file, job.text);
    const rows = Array.isArray(table) ? table : table.rows.map((row) => ({ ...fill(table.all, row), ...row }));
    for (const row of rows) {
        if (!('level' in row)) continue;
        const level = path.join(job.assets, `levels/${row.level}.txt`);
        if (!job.read(level)) throw new Fault(job.file, 1, `there is no level ${row.level}`);
        delete row.level;
        row.data = packLevel(job, level);
        row.tutorial_data = packLesson(job, level);
    }
    job.write('.json', JSON.stringify(rows));
    // A game that never reached its server has to say so.
    if (job.name === 'tables/error_msgs') job.writeBeside('../Statics/Statics.json', JSON.stringify({ error_msgs: { version: 0, data: rows } }));
}

function fill(shared, row) {
    return Object.fromEntries(Object.entries(shared).map(([column, value]) => [
        column, typeof value === 'string' ? value.replace(/\{(\w+)\}/g, (all, other) => row[other] ?? all) : value]));
}
