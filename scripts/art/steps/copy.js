// Templates, scenes, clips, machines, figures, materials, pages and settings go into the package as they are.
import path from 'node:path';

export function make(job) { job.write(path.extname(job.file), job.read(job.file)); }
