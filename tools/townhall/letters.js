import { Refusal } from './Refusal.js';

// Packets of the Socket.IO protocol: each brings an event with one text, which is the JSON of its payload. A whole city
// has several MB. To read or write such a packet takes as long as to answer a hundred players, so clerks do that beside
// the thread that hears all.

const kEvent = /^42\["(\w{1,50})"/;
const kLongestBeginning = 60;

export const packetOf = (event, text) => `42${JSON.stringify([event, text])}`;

/** A whole packet in bytes, which can go to many. */
export const letterOf = (event, payload) => Buffer.from(packetOf(event, JSON.stringify(payload)));

/** The event's name, "" if there is none that the town hall could know. The rest stays unread. */
export const nameIn = (message) => kEvent.exec(message.toString('latin1', 0, kLongestBeginning))?.[1] ?? '';

export function readPayload(message) {
    try {
        const [, text, ...others] = JSON.parse(message.toString('utf8', 2));
        if (typeof text === 'string' && others.length === 0) return JSON.parse(text);
    } catch {
        // told below
    }
    throw new Refusal('InvalidData', 'A call brings the JSON text of one object.');
}
