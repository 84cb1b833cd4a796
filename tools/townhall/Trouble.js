import { createServer } from 'node:net';
import { chmodSync, rmSync } from 'node:fs';
import { createInterface } from 'node:readline';

import { Allowances } from './Allowance.js';
import { Refusal } from './Refusal.js';
import { keepCity, readSave, writeSave } from './saves.js';

/**
 * What tests let go wrong. Each wish is a line:
 *
 *   delay EVENT SECONDS       every such event comes later; 0 ends it
 *   drop EVENT [COUNT]        the next ones are lost
 *   replace EVENT TEXT        the next one carries this text, whatever it is
 *   refuse CALL TYPE [COUNT]  the next such calls get an error of this type, as in: refuse login InvalidCreds
 *   send USER EVENT TEXT      brings an event that nobody asked for
 *   newer USER SECONDS        the kept city becomes newer, as if saved on another device
 *   kick USER                 somebody logs in to the account from another device
 *   cut USER                  the connection breaks
 *   allow NAME AMOUNT         each address may have so much for ever; limits.js tells of what
 *   lack NAME BYTES           the town hall has only so much "memory" for connections, or "room" on the disk
 *   neighbour USER DEED       a neighbour does it now, and not some day; Neighbourhood.js lists the deeds
 *
 * USER is an account's id or "everybody".
 */
export class Trouble {
    constructor() {
        this._delays = new Map();
        this._drops = new Map();
        this._replacements = new Map();
        this._refusals = new Map();
        this._wishes = {
            delay: (event, seconds) => void this._delays.set(event, Number(seconds)),
            drop: (event, count = '1') => void this._drops.set(event, Number(count)),
            replace: (event, ...text) => void this._replacements.set(event, text.join(' ')),
            refuse: (call, type, count = '1') =>
                void this._refusals.set(call, { type, count: Number(count) }),
            send: (user, event, ...text) =>
                this._each(user, (player) => player.tellText(event, text.join(' '))),
            newer: (user, seconds) => this._makeNewer(user, Number(seconds)),
            kick: (user) =>
                this._each(user, (player) => {
                    this.townhall.dismiss(player);
                    player.tell('loggedInOtherDevice', {});
                }),
            cut: (user) => this._each(user, (player) => player.cut('as wished')),
            allow: (name, amount) =>
                void (this.townhall.gate.addresses[name] = new Allowances(Number(amount), 0)),
            lack: (name, bytes) => void (this.townhall.gate[name] = Number(bytes)),
            neighbour: (user, deed) =>
                this._each(user, ({ userid }) => this.townhall.neighbours.seekCompany(userid, [deed], true)),
        };
    }

    /** Carries out a line; tells what came of it. */
    async wish(line) {
        const [name, ...rest] = line.trim().split(' ');
        if (!Object.hasOwn(this._wishes, name) || rest.length === 0) return `not understood: ${line}`;
        try {
            await this._wishes[name](...rest);
            return 'done';
        } catch (error) {
            return `failed: ${error.message}`;
        }
    }

    /** Takes wishes on a socket that only this user of this machine can open: a line each, a line back. */
    async listen(path) {
        rmSync(path, { force: true });
        this._server = createServer(async (socket) => {
            socket.on('error', () => {});
            for await (const line of createInterface({ input: socket }))
                socket.write(`${await this.wish(line)}\n`);
        });
        const mask = process.umask(0o177);
        await new Promise((resolve, reject) => this._server.once('error', reject).listen(path, resolve));
        process.umask(mask);
        chmodSync(path, 0o600);
        this._server.unref();
    }

    refuse(call) {
        const wish = this._refusals.get(call);
        if (!wish) return;
        if (--wish.count <= 0) this._refusals.delete(call);
        throw new Refusal(wish.type, 'As wished.');
    }

    /** Hands an event's text on, unless something was wished for it. */
    pass(event, text, send) {
        const drops = this._drops.get(event) ?? 0;
        if (drops > 0) return void this._drops.set(event, drops - 1);
        const passed = this._replacements.get(event) ?? text;
        this._replacements.delete(event);
        const delay = this._delays.get(event) ?? 0;
        if (delay > 0) setTimeout(send, delay * 1000, passed).unref();
        else send(passed);
    }

    async _each(user, work) {
        for (const player of this.townhall.gate.connections) {
            if (player.userid && (user === 'everybody' || user === player.userid)) await work(player);
        }
    }

    async _makeNewer(user, seconds) {
        const { records } = this.townhall;
        const players = records.list('city').map(([userid]) => userid);
        for (const userid of user === 'everybody'
            ? players.filter((player) => !this.townhall.neighbours.has(player))
            : [user]) {
            const city = readSave(records.save(userid) ?? '');
            if (!city) continue;
            city.timestamp += seconds;
            const save = writeSave(city);
            const checksum = this.townhall.checksumOf(save);
            await records.change((change) => keepCity(change, userid, { city, save, checksum }));
        }
    }
}
