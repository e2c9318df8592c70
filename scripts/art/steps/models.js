// Renders the models of a list (.models) into a sheet, and their shadows into another. assets/Town/README.md tells how
// a list is written.
import os from 'node:os';
import path from 'node:path';
import { writeEditorPicture } from '../editor.js';
import { Fault } from '../fault.js';
import { ModelFault, SCALE, SHADOW_SCALE, UNIT, renderModel, renderShadow } from '../model.js';
import { writeSheet } from '../packing.js';
import { toPng } from '../picture.js';
import { spread, statements } from '../recipe.js';

const MODELS = 'Town/models';

export async function make(job) {
    const things = readList(job);
    const waiting = [...things];
    const faults = [];
    await Promise.all(os.cpus().map(async () => {
        while (waiting.length && !faults.length) {
            const thing = waiting.shift();
            const progress = `Rendering ${things.length - waiting.length} of ${things.length}: ${thing.name}`;
            try {
                [thing.picture, thing.shadow] = await Promise.all([renderModel(thing.model, () => console.log(progress)), !thing.flat && renderShadow(thing.model)]);
            } catch (error) {
                const [, file, line, what] = (error instanceof ModelFault && error.message.match(/^(.*?):(\d+): (.*)/)) || [];
                faults.push(what ? new Fault(thing.places[file] ?? file, line, `${what} (in "${thing.name}")`) : error);
            }
        }
    }));
    if (faults.length) throw faults[0];

    writeSheet(job, things.map(({ name, picture, pivot }) => sprite(name, picture, SCALE, pivot)), SCALE);
    const shadows = things.filter(({ shadow }) => shadow).map(({ name, shadow }) => sprite(`${name}_shadow`, shadow, SHADOW_SCALE));
    if (shadows.length) writeSheet(job, shadows, SHADOW_SCALE, `${path.basename(job.name)}Shadows`);
    for (const thing of things) {
        if (thing.body) job.writeBeside(`${path.basename(job.name)}/${thing.name}.xml`, plainBody(job.name, thing));
        writeEditorPicture(job, thing.name, thing.picture, SCALE);
    }
}

// A recipe may use a model as a drawing, "town/house Kind=1 size 140": the size is that of its longer side.
export async function drawModels(job, sprites) {
    for (const { layers, line } of sprites) {
        for (const layer of layers.filter(({ drawing }) => job.read(path.join(job.assets, MODELS, `${drawing}.pov`)))) {
            const words = Object.entries(layer.values).map((pair) => pair.join('='));
            const { model } = readThing(job, `layer: ${layer.drawing} ${words.join(' ')}`, (message) => new Fault(job.file, line, message));
            const picture = await renderModel(model, () => console.log(`Rendering ${layer.drawing}`));
            const { width, height } = picture;
            const side = Math.max(width, height);
            const body = `<image width="${width}" height="${height}" xlink:href="data:image/png;base64,${toPng(picture).toString('base64')}"/>`;
            layer.model = { body, x: (width - side) / 2, y: (height - side) / 2, width: side, height: side };
        }
    }
}

function readList(job) {
    const things = statements(job.text).flatMap(({ text, line }) => {
        const fault = (message) => new Fault(job.file, line, message);
        return spread(text, fault).map((one) => readThing(job, one, fault));
    });
    if (!things.length) throw new Fault(job.file, 1, 'the list holds no model');
    return things;
}

// "school_asleep: town/school Asleep=1 flat"
function readThing(job, text, fault) {
    const [, name, source, rest] = text.match(/^(\S+):\s+(\S+)(.*)$/) ?? [];
    if (!name) throw fault('expected "name: model"');
    const thing = { name, model: { files: {}, values: [] }, places: {} };
    if (!addFile(job, thing, `${source}.pov`)) throw fault(`there is no model "${source}"`);
    for (const word of rest.split(/\s+/).filter(Boolean)) {
        if (word === 'flat' || word === 'body') thing[word] = true;
        else if (/^pivot=(-?[\d.]+,){2}-?[\d.]+$/.test(word)) thing.pivot = onScreen(...word.slice(6).split(',').map(Number));
        else if (/^[A-Z]\w*=-?[\d.]+$/.test(word)) thing.model.values.push(word);
        else throw fault(`"${word}" is neither Name=NUMBER, pivot=X,Y,Z, flat nor body`);
    }
    return thing;
}

// With all that it includes of ours; the rest comes with POV-Ray.
function addFile(job, thing, name) {
    const file = path.join(job.assets, MODELS, name);
    const text = job.read(file)?.toString();
    if (text === undefined) return false;
    thing.places[path.basename(name)] = file;
    thing.model.files[path.basename(name)] = text;
    for (const [, other] of text.matchAll(/^#include "(.*)"/gm)) if (!thing.places[other]) addFile(job, thing, other);
    return true;
}

const onScreen = (x, y, z) => [((x - z) * UNIT) / Math.SQRT2, (((x + z) / Math.SQRT2 + y * Math.sqrt(3)) * UNIT) / 2];

function sprite(name, picture, scale, [right, up] = [0, 0]) {
    const { width, height, foot: [x, y] } = picture;
    return { name, picture, pivot: [(x - width / 2) / scale + right, (height / 2 - y) / scale + up] };
}

// The shadow lies so far back that everything else stands on it.
function plainBody(sheet, { name, flat }) {
    const shadow = `    <object name="shadow" at="0,0,9000"><SpriteRenderer sprite="${sheet}Shadows/${name}_shadow"/></object>\n`;
    return `<object name="${name}">\n    <SpriteRenderer sprite="${sheet}/${name}"/>\n${flat ? '' : shadow}</object>\n`;
}
