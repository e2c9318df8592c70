// Draws the sprites of a recipe and packs them into a sheet.
import { writeEditorPicture } from '../editor.js';
import { writeSheet } from '../packing.js';
import { readRecipe } from '../recipe.js';
import { drawSprites } from '../sprite.js';
import { drawModels } from './models.js';

export async function make(job) {
    const recipe = readRecipe(job);
    await drawModels(job, recipe.sprites);
    const sprites = await drawSprites(job, recipe);
    writeSheet(job, sprites, recipe.scale);
    if (!job.name.startsWith('Town/')) return;
    for (const { name, picture } of sprites) {
        writeEditorPicture(job, name, { ...picture, foot: [picture.width / 2, picture.height / 2 - (picture.pivot?.[1] ?? 0)] }, recipe.scale);
    }
}
