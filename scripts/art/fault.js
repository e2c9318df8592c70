// A mistake in an asset, told as "file:line: what is wrong".
export class Fault extends Error {
    constructor(file, line, text) { super(`${file}:${line}: ${text}`); }
}
