// A recipe below served/ gives no sheet: each of its sprites is a plain picture, in a folder of the recipe's name.
import path from 'node:path';
import { toPng } from '../picture.js';
import { readRecipe } from '../recipe.js';
import { drawSprites } from '../sprite.js';
import { drawModels } from './models.js';

export async function make(job) {
    const recipe = readRecipe(job);
    await drawModels(job, recipe.sprites);
    for (const { name, picture } of await drawSprites(job, recipe)) {
        job.writeBeside(`${path.basename(job.name)}/${name}.png`, toPng(picture));
    }
}
