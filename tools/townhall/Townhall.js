import { createServer } from 'node:http';
import { setTimeout as sleep } from 'node:timers/promises';

import { Server } from 'socket.io';

import { Allowances } from './Allowance.js';
import { Clerks } from './Clerks.js';
import { Connection } from './Connection.js';
import { Neighbourhood } from './Neighbourhood.js';
import { Refusal } from './Refusal.js';
import { calls } from './calls/calls.js';
import { isRecord, misfit } from './forms.js';
import { sendPack } from './packs.js';
import { checksumOf } from './saves.js';

/** A city of several MB fits; whoever sends more loses the connection. */
const kLongestMessage = 10e6;
const kPatienceWithOthers = 5000;
/** For the answer to a ping: on a slow line it waits behind a city that is being sent, which may take minutes. */
const kPatienceWithPings = 120_000;

/**
 * The game's server: it knows who is here, takes their calls and brings them their events.
 *
 * `tables` is what the build made from the game's data: the configuration that players receive, the towns of
 * the neighbours, and the salt of all checksums. A `trusting` town hall takes purchases and names on social
 * networks at their word. Those who name a folder of `packs` have it handed out to players.
 */
export class Townhall {
    constructor({ records, tables, neighbours, trouble, log, packs, trusting = false }) {
        Object.assign(this, { records, trouble, log, trusting });
        this._packs = packs;
        this._salt = tables.salt;
        this.clerks = new Clerks(records, tables.salt);
        /** Wrong codes, by the player. */
        this.guesses = new Allowances(20, 1 / 60);
        /** The same by the address, which many may share: so that new accounts don't help to guess. */
        this.guessesFromHere = new Allowances(400, 1 / 3);
        this._products = tables.configuration.iap;
        const data = Buffer.from(JSON.stringify(tables.configuration)).toString('base64');
        this.configuration = { data, checksum: this.checksumOf(data) };

        this._present = new Map();
        this.connections = new Set();
        this.neighbours = new Neighbourhood(this, neighbours);
        this._towns = tables.towns;
        trouble.townhall = this;
    }

    async open(port, host) {
        await this.neighbours.moveIn(this._towns);
        for (const neighbour of this.neighbours) this._present.set(neighbour.userid, neighbour);
        this._http = createServer((request, response) => sendPack(this._packs, request, response));
        this._io = new Server(this._http, {
            transports: ['websocket'],
            maxHttpBufferSize: kLongestMessage,
            pingTimeout: kPatienceWithPings,
            serveClient: false,
        });
        this._io.on('connection', (socket) => new Connection(this, socket));
        await new Promise((resolve, reject) => {
            this._http.once('error', reject).listen(port, host, resolve);
        });
        return this._http.address().port;
    }

    async close() {
        this.neighbours.rest();
        await new Promise((resolve) => this._io.close(resolve));
        await Promise.all([...this.connections].map((connection) => connection.finished()));
        await this.clerks.close();
        await this.records.close();
    }

    /** Carries out a call for somebody, by the same rules for players and neighbours. */
    async answer(caller, name, payload) {
        const call = calls.get(name);
        if (!call) throw new Refusal('UnknownCall', 'There is no such call.');
        const wrong = isRecord(payload) ? misfit(call.takes, payload) : 'payload';
        if (wrong) {
            const type = call.malformed ?? 'InvalidData';
            throw new Refusal(type, `${wrong} is missing or not as expected`, wrong);
        }
        const { userid } = caller;
        if (!userid && !call.beforeLogin) throw new Refusal('NotLoggedIn', 'Log in first.');
        const reply = await call.answer({ townhall: this, records: this.records, caller, userid }, payload);
        if (call.replies) caller.tell(call.replies, reply);
    }

    /**
     * Waits until all is done that the player has said on the line of another device. Not for ever: two lines may
     * wait for each other.
     */
    async hearOut(userid, caller) {
        const former = this.present(userid);
        if (former && former !== caller) {
            await Promise.race([former.finished(), sleep(kPatienceWithOthers, undefined, { ref: false })]);
        }
        await this.clerks.settled(userid);
    }

    /** One device at a time: whoever was logged in to this account hears it and is logged out. */
    admit(caller, userid) {
        const former = this._present.get(userid);
        if (former && former !== caller) {
            this.dismiss(former);
            former.tell('loggedInOtherDevice', {});
        }
        if (caller.userid !== userid) this.dismiss(caller);
        caller.userid = userid;
        this._present.set(userid, caller);
        this.neighbours.welcome(userid);
    }

    dismiss(caller) {
        if (this._present.get(caller.userid) === caller) this._present.delete(caller.userid);
        caller.userid = caller.openClub = undefined;
    }

    /** The player's connection, while logged in. */
    present(userid) {
        return this._present.get(userid);
    }

    tell(userid, event, payload) {
        this.present(userid)?.tell(event, payload);
    }

    checksumOf(text) {
        return checksumOf(text, this._salt);
    }

    sells(productid, platform) {
        return this._products[platform].some(({ id, enabled }) => id === productid && enabled === 'true');
    }
}
