// Plays a score in ABC notation and keeps it as a sound. assets/README.md tells what our own lines (%%loop …) do.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';
import { Fault } from '../fault.js';
import { RATE, addNoise, addTone, filter, loudness, peak, scale, toWav } from '../sound.js';
import { inOwnFolder, kept } from '../store.js';

const SOUNDFONT = '/usr/share/sounds/sf2/FluidR3_GM.sf2';
const ROOM = ['reverb.active=1', 'reverb.room-size=0.55', 'reverb.damp=0.45', 'reverb.width=0.9', 'chorus.active=0'];

// Loudness in LUFS. A tune is measured as a whole, an effect by its loudest moment.
const TUNE = -21;
const EFFECT = -17;
const HIGHEST = 0.8;

export async function make(job) {
    const lines = readLines(job);
    const played = (semitones) => kept(import.meta.url, [job.text, semitones], () => inOwnFolder((folder) => play(job, job.text, lines, semitones, folder)));
    job.write('.ogg', await played(0));
    for (const { words: [name, semitones], line } of lines.filter(({ word }) => word === 'also')) {
        if (!name || isNaN(semitones)) throw new Fault(job.file, line, 'expected "%%also NAME SEMITONES"');
        job.writeBeside(`${name}.ogg`, await played(Number(semitones)));
    }
}

// Our own lines: "%%word value value …".
function readLines(job) {
    return job.text.split('\n').flatMap((text, i) => {
        const [, word, rest] = text.match(/^%%(loop|also|loud|tone|noise)\b\s*(.*)$/) ?? [];
        return word ? [{ word, words: rest.trim().split(/\s+/).filter(Boolean), line: i + 1 }] : [];
    });
}

function play(job, score, lines, semitones, folder) {
    const looped = lines.some(({ word }) => word === 'loop');
    const midi = compile(job, semitones ? score.replace(/^%%MIDI program.*$/gm, `$&\n%%MIDI transpose ${semitones}`) : score, folder);
    // Through a pipe: on a full disk it would write half a file and report success.
    const bytes = run('fluidsynth', ['-q', '-ni', '-g', '0.5', '-r', RATE, '-T', 'raw', '-O', 'float', '-E', 'little', '-F', '-',
        ...['dynamic-sample-loading=1', `reverb.level=${looped ? 0.45 : 0.2}`, ...ROOM].flatMap((setting) => ['-o', `synth.${setting}`]), SOUNDFONT, midi]);
    let sound = new Float32Array(bytes.buffer, bytes.byteOffset, bytes.length / 4);

    // No rumble, and the top a little softer than the instruments were recorded.
    filter(sound, 'highpass', 40, 0.7);
    filter(sound, 'highshelf', 7000, 0.7, -3);
    for (const { word, words, line } of lines) {
        if (word !== 'tone' && word !== 'noise') continue;
        const values = Object.fromEntries(words.map((one) => one.split('=')).map(([key, value]) => [key, Number(value)]));
        if (Object.values(values).some(isNaN)) throw new Fault(job.file, line, `expected "%%${word} key=number …"`);
        (word === 'tone' ? addTone : addNoise)(sound, { ...values, higher: 2 ** (semitones / 12) });
    }
    sound = looped ? closeLoop(sound, lengthOf(fs.readFileSync(midi))) : trim(sound);
    if (!peak(sound)) throw new Fault(job.file, 1, 'nothing can be heard');

    const own = lines.find(({ word }) => word === 'loud')?.words[0];
    const wanted = Number(own ?? (looped ? TUNE : EFFECT));
    scale(sound, Math.min(10 ** ((wanted - loudness(sound, looped)) / 20), HIGHEST / peak(sound)));
    // A fixed serial number: the same score gives the same file.
    return run('oggenc', ['--quiet', '--serial', '1', '--quality', looped ? '3' : '5', '-'], toWav(sound));
}

// abc2midi only warns of wrong notes and of bars that are too short; for us both are faults. It counts bars from 0.
function compile(job, text, folder) {
    const source = path.join(folder, 'score.abc');
    const midi = path.join(folder, 'score.mid');
    fs.writeFileSync(source, text);
    const told = run('abc2midi', [source, '-o', midi]).toString();
    const [, line, message] = told.match(/^(?:Error|Warning) in line-char (\d+)-\d+ : (.*)$/m) ?? [];
    if (message) throw new Fault(job.file, line, message.replace(/(?<=Bar )\d+/, (bar) => Number(bar) + 1));
    return midi;
}

function run(program, words, input) {
    const { status, signal, stdout, stderr, error } = spawnSync(program, words.map(String), { input, maxBuffer: 1 << 28 });
    // One that was killed has no status.
    if (status !== 0) throw new Error(`${program}: ${error?.message ?? signal ?? stderr}`);
    return stdout;
}

// The length of a score in seconds. Its first track holds the tempo and lasts as long as the music, and a moment more.
function lengthOf(midi) {
    const ticksPerBeat = midi.readUInt16BE(12);
    let [place, ticks, tempo] = [22, 0, 500000];
    const number = () => {
        let value = 0;
        for (let byte = 128; byte & 128;) value = (value << 7) | ((byte = midi[place++]) & 127);
        return value;
    };
    while (place < 22 + midi.readUInt32BE(18)) {
        ticks += number();
        const status = midi[place++];
        if (status === 0xff) {
            const kind = midi[place++];
            const length = number();
            if (kind === 0x51) tempo = midi.readUIntBE(place, 3);
            place += length;
        } else {
            place += status >> 4 === 0xc || status >> 4 === 0xd ? 1 : 2;
        }
    }
    return (Math.floor(ticks / ticksPerBeat) * tempo) / 1e6;
}

// What still sounds at the end is laid over the beginning, so that the tune can go round without a seam.
function closeLoop(sound, seconds) {
    const length = Math.round(seconds * RATE) * 2;
    const loop = sound.slice(0, length);
    for (let i = length; i < sound.length; ++i) loop[i % length] += sound[i];
    return loop;
}

// Silence before and after goes; the last hundredths of a second fade.
function trim(sound) {
    const quiet = peak(sound) * 0.006;
    let start = 0;
    let end = sound.length;
    while (start < end && Math.abs(sound[start]) < quiet) ++start;
    while (end > start && Math.abs(sound[end - 1]) < quiet) --end;
    const kept = sound.slice(start & ~1, (end + 1) & ~1);
    const fade = Math.min(kept.length, 0.03 * RATE * 2);
    for (let i = 1; i <= fade; ++i) kept[kept.length - i] *= i / fade;
    return kept;
}
