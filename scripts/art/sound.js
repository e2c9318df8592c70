// Sounds as stereo samples, left and right in turn, between -1 and 1.
export const RATE = 44100;

export function peak(sound) {
    let highest = 0;
    for (const sample of sound) highest = Math.max(highest, Math.abs(sample));
    return highest;
}

export function scale(sound, gain) {
    for (let i = 0; i < sound.length; ++i) sound[i] *= gain;
}

// A tone that glides: at and for in seconds, from and to in hertz, level in decibels, rise in seconds until it is full.
export function addTone(sound, { at = 0, for: length, from, to = from, level = 0, rise = 0.004, higher }) {
    let phase = 0;
    add(sound, at, length, level, rise, (part) => {
        phase += (2 * Math.PI * higher * from * (to / from) ** part) / RATE;
        return Math.sin(phase) + 0.18 * Math.sin(2 * phase);
    });
}

// Wind: noise around a pitch that glides.
export function addNoise(sound, { at = 0, for: length, from, to = from, level = 0, rise = length * 0.35, sharp = 1.2, higher }) {
    let [low, band, seed] = [0, 0, 1];
    add(sound, at, length, level, rise, (part) => {
        seed = (Math.imul(seed, 1103515245) + 12345) & 0x7fffffff;
        const speed = 2 * Math.sin((Math.PI * Math.min(9000, higher * from * (to / from) ** part)) / RATE);
        low += speed * band;
        band += speed * (seed / 0x40000000 - 1 - low - band / sharp);
        return band;
    });
}

function add(sound, at, length, level, rise, next) {
    const gain = 0.3 * 10 ** (level / 20);
    const count = Math.min(length * RATE, sound.length / 2 - at * RATE);
    for (let i = 0, to = Math.round(at * RATE) * 2; i < count; ++i) {
        const time = i / RATE;
        const shape = time < rise ? Math.sin((Math.PI / 2) * (time / rise)) : Math.cos((Math.PI / 2) * ((time - rise) / (length - rise))) ** 2;
        const sample = gain * shape * next(i / (length * RATE));
        sound[to++] += sample;
        sound[to++] += sample;
    }
}

// A filter of two poles, after the Audio EQ Cookbook.
export function filter(sound, kind, frequency, q, decibels = 0) {
    const w = (2 * Math.PI * frequency) / RATE;
    const [cos, alpha, a] = [Math.cos(w), Math.sin(w) / (2 * q), 10 ** (decibels / 40)];
    const root = 2 * Math.sqrt(a) * alpha;
    const [b0, b1, b2, a0, a1, a2] = {
        highpass: () => [(1 + cos) / 2, -1 - cos, (1 + cos) / 2, 1 + alpha, -2 * cos, 1 - alpha],
        highshelf: () => [
            a * (a + 1 + (a - 1) * cos + root), -2 * a * (a - 1 + (a + 1) * cos), a * (a + 1 + (a - 1) * cos - root),
            a + 1 - (a - 1) * cos + root, 2 * (a - 1 - (a + 1) * cos), a + 1 - (a - 1) * cos - root,
        ],
    }[kind]();
    for (const side of [0, 1]) {
        let [x1, x2, y1, y2] = [0, 0, 0, 0];
        for (let i = side; i < sound.length; i += 2) {
            const x = sound[i];
            const y = (b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2) / a0;
            [x2, x1, y2, y1] = [x1, x, y1, y];
            sound[i] = y;
        }
    }
}

// Loudness as ITU-R BS.1770 measures it, in LUFS: of the whole without its pauses, or of the loudest moment.
export function loudness(sound, whole) {
    const heard = sound.slice();
    filter(heard, 'highshelf', 1682, 0.71, 4);
    filter(heard, 'highpass', 38, 0.5);
    const [step, moment] = [0.1 * RATE * 2, 4];
    const parts = [];
    for (let i = 0; i < heard.length; i += step) {
        let sum = 0;
        for (let k = i; k < Math.min(i + step, heard.length); ++k) sum += heard[k] ** 2;
        parts.push(sum / (step / 2));
    }
    const moments = parts.map((_, i) => parts.slice(Math.max(0, i - moment + 1), i + 1).reduce((a, b) => a + b) / moment);
    const level = (power) => -0.691 + 10 * Math.log10(power || 1e-12);
    const mean = (powers) => powers.reduce((a, b) => a + b, 0) / powers.length;
    if (!whole) return level(Math.max(...moments));
    const loud = moments.filter((power) => level(power) > -70);
    const gate = level(mean(loud)) - 10;
    return level(mean(loud.filter((power) => level(power) > gate)));
}

export function toWav(sound) {
    const bytes = Buffer.alloc(44 + sound.length * 2);
    bytes.write('RIFF');
    bytes.writeUInt32LE(36 + sound.length * 2, 4);
    bytes.write('WAVEfmt ', 8);
    bytes.writeUInt32LE(16, 16);
    [1, 2].forEach((value, i) => bytes.writeUInt16LE(value, 20 + i * 2));
    bytes.writeUInt32LE(RATE, 24);
    bytes.writeUInt32LE(RATE * 4, 28);
    [4, 16].forEach((value, i) => bytes.writeUInt16LE(value, 32 + i * 2));
    bytes.write('data', 36);
    bytes.writeUInt32LE(sound.length * 2, 40);
    for (let i = 0; i < sound.length; ++i) bytes.writeInt16LE(Math.round(Math.max(-1, Math.min(1, sound[i])) * 32767), 44 + i * 2);
    return bytes;
}
