// Paints the town's ground. A tile's name has the letters of its cell and the eight around it, row by row: "gggpppppp".
// Their shares are smoothed from cell to cell, so rims come out round and go on in the next tile. Ground that is the same
// all around has a number after its letters, which says what grows or lies on it.

// Pixels for each unit of the world, and the size of a picture: the box of a cell, in which it reaches a little into its
// neighbours.
export const SCALE = 9 / 8;
const [WIDTH, HEIGHT] = [78, 38];
const OVERLAP = 0.13;

const rgb = (hex) => [1, 3, 5].map((i) => parseInt(hex.slice(i, i + 2), 16));
export const GROUNDS = {
    g: { name: 'grass', colour: rgb('#a6d665') },
    m: { name: 'meadow', colour: rgb('#b5de70') },
    f: { name: 'forest', colour: rgb('#92ca5c') },
    p: { name: 'path', colour: rgb('#f4dcae') },
    c: { name: 'square', colour: rgb('#e6c79c') },
    s: { name: 'sand', colour: rgb('#fbe9bb') },
    w: { name: 'water', colour: rgb('#66cdf0') },
    d: { name: 'deep', colour: rgb('#52bbea') },
};
const [TURF, TURF_LIGHT, TURF_SHADE, WET, FOAM, SHALLOW, STONE, STONE_LIGHT, BLADE, WHITE, YELLOW, PINK, PEBBLE] = ['#79b548', '#c2e87e', '#dcbc86',
    '#e9cf98', '#f4fdff', '#9ce8ee', '#f7e6c6', '#fff5df', '#7fba4c', '#fffdf2', '#ffd24a', '#ffa9c6', '#e2c391'].map(rgb);

// Tiles that nobody can tell apart share one picture. Where no rim crosses them, on lawns, earth and the open sea, smooth
// areas would show it: there colours are exact.
export function paintTiles(names) {
    const UNSEEN = 5;
    const pictures = { smooth: [], mixed: [] };
    return names.map((name) => {
        const [others, most] = /[_d]|^([gmf]+|[ps]+)$/.test(name) ? [pictures.smooth, 0] : [pictures.mixed, UNSEEN];
        const painted = paintTile(name);
        const alike = others.find(({ pixels }) => pixels.every((value, i) => Math.abs(value - painted.pixels[i]) <= most));
        if (!alike) others.push(painted);
        return { name, picture: alike ?? painted };
    });
}

// A picture whose middle is the cell's.
export function paintTile(name) {
    const [letters, variant] = name.split('_');
    const pixels = Buffer.alloc(WIDTH * HEIGHT * 4);
    for (let row = 0; row < HEIGHT; ++row) {
        for (let column = 0; column < WIDTH; ++column) {
            const [right, up] = [(column + 0.5 - WIDTH / 2) / SCALE, (HEIGHT / 2 - row - 0.5) / SCALE];
            const [x, y] = [right / 68 + up / 34, up / 34 - right / 68];
            if (Math.max(Math.abs(x), Math.abs(y)) > 0.5 + OVERLAP) continue;
            const colour = groundAt(letters, x, y);
            if (variant) DETAILS[letters[0]]?.[variant]?.(colour, right - ((variant * 7) % 11) + 5, up - ((variant * 3) % 5) + 2);
            pixels.set([...colour.map(Math.round), 255], (row * WIDTH + column) * 4);
        }
    }
    return { width: WIDTH, height: HEIGHT, pixels };
}

function groundAt(letters, x, y) {
    const here = sharesAt(letters, x, y);
    // The turf is a little higher than what is cut into it, and shows its side at the far rims.
    const behind = sharesAt(letters, x + 0.08, y + 0.08);
    const bare = ({ p, c, s, w, d }) => p + c + s + 1.6 * (w + d);
    const water = here.w + here.d;

    const earth = blend({ p: here.p, c: here.c, s: here.s + water + 1e-4 });
    cobble(earth, x, y, rise(here.c, 0.5, 0.85));
    lay(earth, TURF_SHADE, 0.7 * rise(bare(behind), 0.72, 0.45));
    lay(earth, WET, rise(water, 0.12, 0.45));
    const sea = blend({ w: here.w + 1e-4, d: here.d });
    lay(sea, SHALLOW, rise(water, 1, 0.55));
    lay(sea, FOAM, 0.9 * rise(water, 0.62, 0.57));
    lay(earth, sea, rise(water, 0.485, 0.515));

    const colour = blend({ g: here.g + 1e-4, m: here.m, f: here.f });
    lay(colour, TURF_LIGHT, 0.75 * rise(bare(here), 0.2, 0.42));
    lay(colour, TURF, rise(bare(here), 0.42, 0.46));
    lay(colour, earth, rise(Math.min(bare(here), bare(behind)), 0.485, 0.52));
    return colour;
}

// How much of each ground there is at a point, by a quadratic B-spline over the nine cells.
function sharesAt(letters, x, y) {
    const weights = (t) => {
        const [before, after] = [Math.max(0, 0.5 - t) ** 2 / 2, Math.max(0, 0.5 + t) ** 2 / 2];
        const beyond = Math.max(0, Math.abs(t) - 0.5) ** 2;
        return [before - (t < 0 ? beyond : 0), 1 - before - after + beyond, after - (t > 0 ? beyond : 0)];
    };
    const [across, along] = [weights(x), weights(y)];
    const shares = { g: 0, m: 0, f: 0, p: 0, c: 0, s: 0, w: 0, d: 0 };
    for (let i = 0; i < 9; ++i) shares[letters[i]] += across[i % 3] * along[Math.floor(i / 3)];
    return shares;
}

// Round stones, the same in every cell: x, y, half length, half width, how light.
const COBBLES = [[-0.25, -0.27, 0.27, 0.2, 0.9], [0.28, -0.22, 0.19, 0.23, 0.55], [-0.02, 0.24, 0.21, 0.22, 0.7], [0.47, 0.25, 0.22, 0.18, 1]];
function cobble(colour, x, y, strength) {
    if (!strength) return;
    const wrap = (t) => t - Math.round(t);
    for (const [atX, atY, long, wide, light] of COBBLES) {
        const far = (shift) => (Math.abs(wrap(x - atX + shift) / long) ** 2.6 + Math.abs(wrap(y - atY + shift) / wide) ** 2.6) ** (1 / 2.6);
        lay(colour, STONE, strength * light * rise(far(0), 1.06, 0.92));
        lay(colour, STONE_LIGHT, strength * light * 0.6 * rise(far(-0.04), 0.85, 0.4));
    }
}

// Each paints a point, given in units from the detail's middle.
const spot = (paint, atX, atY, wide, high, strength = 1) => (colour, x, y) =>
    lay(colour, paint, strength * rise((Math.hypot((x - atX) / wide, (y - atY) / high) - 1) * Math.min(wide, high), 0.45, -0.45));
const all = (...parts) => (colour, x, y) => parts.forEach((part) => part(colour, x, y));
const tuft = (colour, x, y) => [-0.55, 0, 0.55].forEach((lean) => spot(BLADE, lean * 4, 0, 1.1, lean ? 3.4 : 4.6, 0.8)(colour, x - lean * (y + 1), y));
const flower = (petal, atX, atY) => all(spot(BLADE, atX + 0.6, atY - 1.6, 4, 2.4, 0.5),
    ...[0, 1, 2, 3, 4].map((i) => spot(petal, atX + 2.5 * Math.sin(i * 1.257), atY + 1.9 * Math.cos(i * 1.257), 1.7, 1.4)),
    spot(petal === YELLOW ? WHITE : YELLOW, atX, atY, 1.4, 1.1));
const pebbles = (paint) => all(spot(paint, -3, 1, 5.5, 2.8, 0.8), spot(paint, 7, -2, 2.8, 1.5, 0.8));
const ripple = (long) => (colour, x, y) => spot(FOAM, 0, 0, long, 1.2, 0.5)(colour, x, y - 1.2 * Math.cos(x / 2.6));
const DETAILS = {
    g: [tuft, tuft, flower(WHITE, 0, 0)],
    m: [tuft, flower(WHITE, 0, 0), flower(YELLOW, 0, 0), all(flower(WHITE, -6, 1), flower(PINK, 5, -1))],
    f: [tuft, tuft, tuft],
    p: [pebbles(PEBBLE), pebbles(STONE_LIGHT), spot(PEBBLE, 0, 0, 3.5, 1.8, 0.8), spot(STONE_LIGHT, 0, 0, 7, 3.4, 0.7)],
    s: [pebbles(WET), spot(WHITE, 0, 0, 3, 1.6)],
    w: [ripple(12), ripple(8)],
    d: [ripple(12)],
};

// 0 at `from`, 1 at `to`, softly.
function rise(value, from, to) {
    const part = Math.min(1, Math.max(0, (value - from) / (to - from)));
    return part * part * (3 - 2 * part);
}

function lay(colour, paint, cover) {
    for (let i = 0; i < 3; ++i) colour[i] += (paint[i] - colour[i]) * cover;
}

function blend(shares) {
    const colour = [0, 0, 0];
    let sum = 0;
    for (const letter in shares) if (shares[letter] > 0) lay(colour, GROUNDS[letter].colour, shares[letter] / (sum += shares[letter]));
    return colour;
}
