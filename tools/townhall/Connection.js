import { setTimeout as sleep } from 'node:timers/promises';

import { Inbox } from './Inbox.js';
import { Refusal } from './Refusal.js';
import { nameIn, packetOf } from './letters.js';
import { kLongestMessage, kShortestPart, playerLimits, strangerLimits } from './limits.js';

/** Usual cities shrink to a tenth. To pack giant ones would take the time in which all others send theirs. */
export const kShortestPacked = 20_000;
const kLongestPacked = 1e6;
const kPause = 100;

/**
 * One line to the town hall, from its first moment on. It speaks the part of the Socket.IO protocol that the game
 * needs. Calls are answered one after the other.
 */
export class Connection {
    constructor(townhall, socket, wire, address) {
        Object.assign(this, { _townhall: townhall, _socket: socket, _wire: wire, address });
        this._inbox = new Inbox(socket, {
            read: (work) => townhall.gate.takeTurn(address, work),
            unpack: (work) => townhall.gate.unpack(address, work),
        });
        this._limits = strangerLimits();
        this._work = Promise.resolve();
        /** Whether answers may still be read. */
        this.isOpen = true;
        /** In bytes, the calls that aren't answered yet. */
        this._waiting = 0;
        this._readBefore = this._readAtPing = this._silentPings = 0;

        socket.on('message', (message) => this._hear(message));
        for (const sign of ['ping', 'pong']) {
            socket.on(sign, () => this._limits.messages.take(1) || this.cut('sends too much'));
        }
        socket.on('error', ({ message }) => (this._reason ??= message));
        socket.on('close', () => {
            this.isOpen = false;
            townhall.log.note(this.userid, `gone: ${this._reason ?? 'hung up'}`);
            this._do(() => {
                townhall.dismiss(this);
                townhall.gate.connections.delete(this);
            });
        });
    }

    /**
     * Somebody has logged in here, and may send cities. That stays so: after a logout, which another device can bring
     * about, one may still be on its way.
     */
    welcome() {
        if (this._isWelcome) return;
        this._isWelcome = true;
        this._limits = playerLimits();
        this._inbox.allow(kLongestMessage);
    }

    /** Tells what nobody here has asked for. */
    tell(event, payload) {
        this.tellText(event, JSON.stringify(payload));
    }

    /** Answers a call, with a payload or with a clerk's letter. Who asks for much has to wait, and the others don't. */
    reply(event, answer) {
        const text = answer instanceof Uint8Array ? answer : JSON.stringify(answer);
        this._limits.sent.take(text.length);
        this.tellText(event, text);
    }

    tellText(event, text) {
        const { trouble, log } = this._townhall;
        trouble.pass(event, text, (passed) => {
            log.sent(this.userid, event, passed);
            const packet = typeof passed === 'string' ? packetOf(event, passed) : passed;
            this._socket.send(packet, { binary: false, compress: this._isWorthPacking(packet) });
        });
    }

    /** Memory that it takes: for a message half come, calls not answered yet and answers not read yet. */
    get held() {
        const half = Math.max(this._wire.bytesRead - this._readBefore, this._inbox.held);
        return half + this._waiting + this._socket.bufferedAmount;
    }

    checkMemory() {
        const { held } = this;
        if (held > this._limits.held) this.cut('takes too much memory');
        return held;
    }

    /** Asks for a sign of life. Whatever has come since the last time is one. */
    ping(mostSilentPings) {
        const { bytesRead } = this._wire;
        this._silentPings = bytesRead === this._readAtPing ? this._silentPings + 1 : 0;
        this._readAtPing = bytesRead;
        if (this._silentPings > mostSilentPings) this.cut('silent');
        else this._socket.send('2');
    }

    /** Ends the connection at once, whatever the other side does. */
    cut(reason) {
        if (this._isCut) return;
        this._isCut = true;
        this.isOpen = false;
        this._townhall.log.note(this.userid, `connection cut: ${reason}`);
        this._inbox.close();
        this._socket.terminate();
    }

    hangUp() {
        this.isOpen = false;
        this._socket.close();
    }

    /** Resolves when all is done that has come until now. */
    async finished() {
        while (this.isOpen && this._inbox.isReading) await sleep(kPause);
        await this._work;
    }

    _isWorthPacking({ length }) {
        const { packed } = this._townhall.gate.accounts;
        return length >= kShortestPacked && length < kLongestPacked && packed.of(this.userid).spend(1);
    }

    _hear(message) {
        if (this._isCut) return;
        this._readBefore = this._wire.bytesRead;
        // Before anything is read: a flood shall cost nobody else's time.
        const { length } = message;
        const { messages, received } = this._limits;
        const cost = Math.max(length, this._inbox.parts * kShortestPart);
        if (!messages.take(1) || !received.take(cost)) return this.cut('sends too much');
        const kind = message.toString('latin1', 0, 2);
        if (kind === '42') {
            this._waiting += length;
            this._do(() => this._answer(nameIn(message), message).finally(() => (this._waiting -= length)));
        } else if (kind === '40') {
            this._socket.send('40{"sid":"townhall"}');
        } else if (kind === '41') {
            this.hangUp();
        } else if (kind !== '3') {
            this.cut('speaks another language'); // "3" answers a ping
        }
    }

    /** Whatever goes wrong on one line is nobody else's trouble. */
    _do(work) {
        this._work = this._work.then(work).catch((error) => {
            this._townhall.log.fault('a connection', error);
            this.cut('something went wrong');
        });
    }

    async _answer(call, message) {
        while (this.isOpen && !this._limits.sent.take(0)) await sleep(kPause);
        await new Promise((resolve) => this._townhall.gate.takeTurn(this.address, resolve));
        if (this._isCut) return;

        const { trouble, log } = this._townhall;
        log.received(this.userid, call, message);
        try {
            trouble.refuse(call);
            await this._townhall.hear(this, call, message);
        } catch (error) {
            if (!(error instanceof Refusal)) log.fault(call, error);
            const { type = 'ServerFault', message, property } = error instanceof Refusal ? error : {};
            this.tell('error', { type, msg: message ?? 'Something went wrong here.', call, property });
        }
    }
}
