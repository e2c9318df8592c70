// Pictures as { width, height, pixels }: four bytes a pixel, straight alpha.
import zlib from 'node:zlib';

// Halves a picture that was drawn at twice the size, with colours multiplied by alpha: softer edges than the
// renderer's own.
export function halve({ width, height, pixels }) {
    const half = { width: width >> 1, height: height >> 1, pixels: Buffer.alloc(width * height) };
    for (let y = 0, to = 0; y < half.height; ++y) {
        for (let x = 0; x < half.width; ++x, to += 4) {
            const a = (y * 2 * width + x * 2) * 4;
            const b = a + width * 4;
            const sum = (i) => pixels[a + i] + pixels[a + 4 + i] + pixels[b + i] + pixels[b + 4 + i];
            const alpha = sum(3);
            if (!alpha) continue;
            for (let i = 0; i < 3; ++i) half.pixels[to + i] = Math.min(255, Math.round((sum(i) * 255) / alpha));
            half.pixels[to + 3] = Math.round(alpha / 4);
        }
    }
    return half;
}

// The smallest rectangle that holds everything visible: [left, top, right, bottom].
export function visiblePart({ width, height, pixels }) {
    let [left, top, right, bottom] = [width, height, 0, 0];
    for (let y = 0, i = 3; y < height; ++y) {
        for (let x = 0; x < width; ++x, i += 4) {
            if (pixels[i] < 3) continue;
            left = Math.min(left, x);
            right = Math.max(right, x + 1);
            top = Math.min(top, y);
            bottom = y + 1;
        }
    }
    return [left, top, right, bottom];
}

export function cut({ width, pixels }, left, top, right, bottom) {
    const part = { width: right - left, height: bottom - top, pixels: Buffer.alloc((right - left) * (bottom - top) * 4) };
    for (let y = top; y < bottom; ++y) {
        pixels.copy(part.pixels, (y - top) * part.width * 4, (y * width + left) * 4, (y * width + right) * 4);
    }
    return part;
}

// Puts a picture into a larger one, at its x and y. Its edge is repeated around it, `rim` pixels far, so that smoothing
// doesn't mix in what lies beside.
export function paste(sheet, picture, rim) {
    const { x, y } = picture;
    for (let row = -rim; row < picture.height + rim; ++row) {
        const from = Math.min(picture.height - 1, Math.max(0, row)) * picture.width * 4;
        const to = ((y + row) * sheet.width + x) * 4;
        picture.pixels.copy(sheet.pixels, to, from, from + picture.width * 4);
        for (let i = 1; i <= rim; ++i) {
            sheet.pixels.copy(sheet.pixels, to - i * 4, to, to + 4);
            sheet.pixels.copy(sheet.pixels, to + (picture.width + i - 1) * 4, to + (picture.width - 1) * 4, to + picture.width * 4);
        }
    }
}

// Lays a soft shadow on the ground under a picture: an ellipse of that width around x, y.
export function castShadow({ width, height, pixels }, x, y, across) {
    const [colour, deep] = [[40, 64, 15], 0.5];
    const [rx, ry] = [across / 2, across * 0.15];
    for (let row = Math.max(0, Math.ceil(y - ry)); row < Math.min(height, y + ry); ++row) {
        for (let column = Math.max(0, Math.ceil(x - rx)); column < Math.min(width, x + rx); ++column) {
            const far = ((column - x) / rx) ** 2 + ((row - y) / ry) ** 2;
            if (far >= 1) continue;
            const i = (row * width + column) * 4;
            const over = pixels[i + 3] / 255;
            const under = deep * (1 - far) ** 0.8 * (1 - over);
            for (let k = 0; k < 3; ++k) pixels[i + k] = Math.round((pixels[i + k] * over + colour[k] * under) / (over + under));
            pixels[i + 3] = Math.round(255 * (over + under));
        }
    }
}

export function toPng({ width, height, pixels }) {
    const stride = width * 4;
    const rows = Buffer.alloc((stride + 1) * height);
    for (let y = 0, to = 0; y < height; ++y) {
        // Each row as the difference to the one above it.
        rows[to++] = y ? 2 : 0;
        for (let x = 0, i = y * stride; x < stride; ++x, ++i) rows[to++] = y ? pixels[i] - pixels[i - stride] : pixels[i];
    }
    const size = Buffer.alloc(13);
    size.writeUInt32BE(width, 0);
    size.writeUInt32BE(height, 4);
    size.set([8, 6, 0, 0, 0], 8);
    return Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), chunk('IHDR', size), chunk('IDAT', zlib.deflateSync(rows, { level: 6 })), chunk('IEND')]);
}

const CRC = Int32Array.from({ length: 256 }, (_, n) => {
    for (let bit = 0; bit < 8; ++bit) n = n & 1 ? 0xedb88320 ^ (n >>> 1) : n >>> 1;
    return n;
});

function chunk(name, data = Buffer.alloc(0)) {
    const bytes = Buffer.concat([Buffer.alloc(4), Buffer.from(name), data, Buffer.alloc(4)]);
    bytes.writeUInt32BE(data.length, 0);
    let crc = -1;
    for (let i = 4; i < bytes.length - 4; ++i) crc = CRC[(crc ^ bytes[i]) & 255] ^ (crc >>> 8);
    bytes.writeInt32BE(~crc, bytes.length - 4);
    return bytes;
}
