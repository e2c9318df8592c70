// A recipe below served/ gives no sheet: each of its sprites is a plain picture, in a folder of the recipe's name.
import path from 'node:path';
import { toPng } from '../picture.js';
import { readRecipe } from '../recipe.js';
import { drawSprites } from '../sprite.js';

export async function make(job) {
    for (const { name, picture } of await drawSprites(job, readRecipe(job))) {
        job.writeBeside(`${path.basename(job.name)}/${name}.png`, toPng(picture));
    }
}
