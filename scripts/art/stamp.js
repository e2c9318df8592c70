// Tells whether a file has changed.
import fs from 'node:fs';
import { sumOf } from './store.js';

// Of a file its content, of a folder the names in it: the times differ in each work tree. A file that isn't there has a
// stamp too: a drawing of our own may later take the place of a package's.
export function stampOf(file) {
    const stat = fs.statSync(file, { throwIfNoEntry: false });
    if (!stat) return 'none';
    return sumOf(stat.isDirectory() ? fs.readdirSync(file).sort().join() : fs.readFileSync(file));
}
