const kHidden = new Set(['secret', 'token', 'receipt', 'signature']);
const kLongestValue = 60;
const kLongestLine = 400;
const kLongestRead = 100_000; // whole cities are not worth the time

function shorten(name, value) {
    if (kHidden.has(name)) return '(hidden)';
    if (typeof value !== 'string' || value.length <= kLongestValue) return value;
    return `${value.slice(0, kLongestValue)}... (${value.length})`;
}

function readable(text) {
    if (text?.length > kLongestRead || text instanceof Uint8Array) return `(${text.length} letters)`;
    try {
        return JSON.stringify(JSON.parse(text), shorten).slice(0, kLongestLine);
    } catch {
        return '(no JSON)';
    }
}

/** Tells what is said, a line each, without anybody's secrets. */
export class Log {
    constructor(write) {
        this._write = write;
    }

    received(userid, call, text) {
        this._line(userid, '>>>', call, text);
    }
    sent(userid, event, text) {
        this._line(userid, '<<<', event, text);
    }
    note(userid, what) {
        this._write?.(`${this._beginning(userid)} ${what}`);
    }
    fault(call, error) {
        console.error(`${call} failed:`, error);
    }

    _line(userid, arrow, name, text) {
        this._write?.(`${this._beginning(userid)} ${arrow} ${name} ${readable(text)}`);
    }
    _beginning(userid) {
        return `${new Date().toISOString().slice(11, 23)} ${userid ?? 'somebody'}`;
    }
}
