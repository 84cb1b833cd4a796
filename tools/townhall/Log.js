import { readPayload } from './letters.js';

const kHidden = new Set(['secret', 'token', 'receipt', 'signature']);
const kLongestValue = 60;
const kLongestLine = 400;
const kLongestRead = 5000; // the rest of a longer one would not be shown, but cost everybody time

function shorten(name, value) {
    if (kHidden.has(name)) return '(hidden)';
    if (typeof value !== 'string' || value.length <= kLongestValue) return value;
    return `${value.slice(0, kLongestValue)}... (${value.length})`;
}

function readable(text, read) {
    if (text.length > kLongestRead) return `(${text.length} letters)`;
    try {
        return JSON.stringify(read(text), shorten).slice(0, kLongestLine);
    } catch {
        return '(no JSON)';
    }
}

/** Tells what is said, a line each, without anybody's secrets. */
export class Log {
    constructor(write) {
        // Players' own words are in there: none may begin a line, or command the terminal.
        this._write = write && ((line) => write(line.replace(/[\p{C}\p{Zl}\p{Zp}]/gu, '')));
    }

    received(userid, call, message) {
        this._line(userid, '>>>', call, message, readPayload);
    }
    /** A text, or a whole letter. */
    sent(userid, event, text) {
        this._line(userid, '<<<', event, text, typeof text === 'string' ? JSON.parse : readPayload);
    }
    note(userid, what) {
        this._write?.(`${this._beginning(userid)} ${what}`);
    }
    fault(call, error) {
        console.error(`${call} failed:`, error);
    }

    _line(userid, arrow, name, text, read) {
        this._write?.(`${this._beginning(userid)} ${arrow} ${name} ${readable(text, read)}`);
    }
    _beginning(userid) {
        return `${new Date().toISOString().slice(11, 23)} ${userid ?? 'somebody'}`;
    }
}
