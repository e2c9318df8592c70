// JSON that people write: a mistake is told with its line.
import { Fault } from './fault.js';

export function readJson(file, text) {
    try {
        return JSON.parse(text);
    } catch (error) {
        const place = Number(/position (\d+)/.exec(error.message)?.[1] ?? 0);
        throw new Fault(file, text.slice(0, place).split('\n').length, error.message);
    }
}
