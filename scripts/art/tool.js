// Levels, scripts and maps go through the game's own code, which refuses what it could not play: the programs "levels" and
// "maps", beside the package.
import { spawnSync } from 'node:child_process';
import path from 'node:path';

// What the tool writes. `toFault` makes an error of what it finds wrong.
export function callTool(job, tool, words, toFault) {
    const { status, stdout, stderr, error } = spawnSync(path.join(path.dirname(job.cache), tool), words, { encoding: 'utf8', maxBuffer: 1 << 28 });
    if (status !== 0) throw toFault(stderr?.trim() || error?.message || `the tool "${tool}" broke down`);
    return stdout;
}
