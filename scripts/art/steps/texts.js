// What players read, each text in all languages: "BT_YES": ["Yes", "네"]. The package holds every language, and the
// server has each under an address that changes with the texts, and a table of these addresses.
import { createHash } from 'node:crypto';
import { Fault } from '../fault.js';
import { readJson } from '../json.js';

const LANGUAGES = ['en', 'ko'];

export function make(job) {
    const texts = Object.entries(readJson(job.file, job.text));
    const lines = job.text.split('\n');
    const fail = (key, what) => {
        throw new Fault(job.file, lines.findLastIndex((line) => line.includes(`"${key}":`)) + 1, `${key} ${what}`);
    };
    const keys = lines.flatMap((line) => /^\s*"(\w+)":/.exec(line)?.[1] ?? []);
    const double = keys.find((key, place) => keys.indexOf(key) !== place);
    if (double) fail(double, 'stands here twice');
    for (const [key, all] of texts) {
        if (all.length !== LANGUAGES.length || all.includes('')) fail(key, `needs a text for each of ${LANGUAGES}`);
        const [first, ...others] = all.map((text) => (text.match(/\{\d/g) ?? []).sort().join());
        if (others.some((marks) => marks !== first)) fail(key, 'has other placeholders in another language');
    }
    const addresses = {};
    LANGUAGES.forEach((language, place) => {
        const file = JSON.stringify(Object.fromEntries(texts.map(([key, all]) => [key, all[place]])));
        const version = createHash('md5').update(file).digest('hex').slice(0, 8);
        addresses[language] = `{server}/locale/${language}.json?${version}`;
        job.writeBeside(`served/locale/${language}.json`, file);
        job.writeBeside(`Statics/${language}.json`, file);
    });
    job.writeBeside('tables/locale.json', JSON.stringify(addresses));
}
