// Draws the sprites of a recipe and packs them into a sheet.
import { writeSheet } from '../packing.js';
import { readRecipe } from '../recipe.js';
import { drawSprites } from '../sprite.js';

export async function make(job) {
    const recipe = readRecipe(job);
    writeSheet(job, await drawSprites(job, recipe), recipe.scale);
}
