// Templates, scenes, clips, machines, figures, tables and levels go into the package as they are.
import path from 'node:path';

export function make(job) { job.write(path.extname(job.file), job.read(job.file)); }
