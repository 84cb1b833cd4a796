import { setTimeout as sleep } from 'node:timers/promises';

import { Allowance } from './Allowance.js';
import { Refusal } from './Refusal.js';
import { sendLetter } from './letters.js';

/** Somebody who asks for much and reads nothing loses the connection: cities have up to 8 MB. */
const kMostUnread = 32e6;
const kPauseBetweenLetters = 100;

/** One player's line to the town hall. Calls are answered one after the other. */
export class Connection {
    constructor(townhall, socket) {
        this._townhall = townhall;
        this._socket = socket;
        this._work = Promise.resolve();
        this.address = socket.handshake.address;
        townhall.connections.add(this);

        const messages = new Allowance(1000, 40);
        const bytes = new Allowance(24e6, 1e6);
        this._letters = new Allowance(24e6, 2e6);
        // Before anything is read: a flood shall cost nobody else's time.
        socket.conn.on('packet', ({ data }) => {
            if (!messages.take(1) || !bytes.take(data?.length ?? 0)) this.cut('sends too much');
        });
        this._countUnread(socket.conn);
        socket.onAny((call, ...texts) => {
            this._work = this._work.then(() => this._answer(call, texts));
        });
        // Unheard, an event of this name would end the whole server.
        socket.on('error', () => {});
        socket.on('disconnect', (reason) => {
            townhall.log.note(this.userid, `gone: ${reason}`);
            this._work = this._work.then(() => {
                townhall.dismiss(this);
                townhall.connections.delete(this);
            });
        });
    }

    /** Sends an event; its only argument is the JSON text of the payload, as the game expects it. */
    tell(event, payload) {
        this.tellText(event, JSON.stringify(payload));
    }

    /** Sends a letter. Who asks for one large city after the other waits, and the others don't. */
    async deliver(event, letter) {
        while (!this._isCut && !this._letters.take(0)) await sleep(kPauseBetweenLetters);
        this._letters.take(letter.length);
        this.tellText(event, letter);
    }

    tellText(event, text) {
        const { trouble, log } = this._townhall;
        trouble.pass(event, text, (passed) => {
            log.sent(this.userid, event, passed);
            if (typeof passed === 'string') this._socket.emit(event, passed);
            else sendLetter(this._socket, passed);
            const inSocket = this._socket.request.socket.writableLength;
            if (this._queued + inSocket > kMostUnread) this.cut('reads too little');
        });
    }

    /** Ends the connection at once, whatever the other side does. */
    cut(reason) {
        if (this._isCut) return;
        this._isCut = true;
        this._townhall.log.note(this.userid, `connection cut: ${reason}`);
        this._socket.request.socket.destroy();
    }

    finished() {
        return this._work;
    }

    /** What waits until the socket takes more. */
    _countUnread(conn) {
        this._queued = 0;
        conn.on('packetCreate', ({ data }) => (this._queued += data?.length ?? 0));
        conn.on('drain', () => (this._queued = 0));
    }

    async _answer(call, texts) {
        if (this._isCut) return;
        const { trouble, log } = this._townhall;
        log.received(this.userid, call, texts[0]);
        try {
            trouble.refuse(call);
            await this._townhall.answer(this, call, readPayload(texts));
        } catch (error) {
            if (!(error instanceof Refusal)) log.fault(call, error);
            const { type = 'ServerFault', message, property } = error instanceof Refusal ? error : {};
            this.tell('error', { type, msg: message ?? 'Something went wrong here.', call, property });
        }
    }
}

function readPayload(texts) {
    try {
        if (texts.length === 1 && typeof texts[0] === 'string') return JSON.parse(texts[0]);
    } catch {
        // told below
    }
    throw new Refusal('InvalidData', 'A call brings the JSON text of one object.');
}
