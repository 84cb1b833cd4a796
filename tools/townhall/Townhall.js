import { createServer } from 'node:http';
import { setTimeout as sleep } from 'node:timers/promises';

import { Clerks } from './Clerks.js';
import { Gate } from './Gate.js';
import { Neighbourhood } from './Neighbourhood.js';
import { Refusal } from './Refusal.js';
import { checkPayload, findCall } from './calls/calls.js';
import { readPayload } from './letters.js';
import { sendPack } from './packs.js';
import { checksumOf } from './saves.js';

const kPatienceWithOthers = 5000;
/** For whoever connects and does not say what they want. */
const kPatienceWithSilence = 10_000;
/** What a record takes on the disk beside the text that was sent. */
const kRecord = 200;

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
        this._products = tables.configuration.iap;
        const data = Buffer.from(JSON.stringify(tables.configuration)).toString('base64');
        this.configuration = { data, checksum: this.checksumOf(data) };

        this._present = new Map();
        this.neighbours = new Neighbourhood(this, neighbours);
        this._towns = tables.towns;
        trouble.townhall = this;
    }

    async open(port, host) {
        await this.neighbours.moveIn(this._towns);
        for (const neighbour of this.neighbours) this._present.set(neighbour.userid, neighbour);
        const patience = { headersTimeout: kPatienceWithSilence, connectionsCheckingInterval: 1000 };
        this._http = createServer(patience, (request, response) => sendPack(this._packs, request, response));
        this.gate = new Gate(this, this._http);
        await new Promise((resolve, reject) => {
            this._http.once('error', reject).listen(port, host, resolve);
        });
        return this._http.address().port;
    }

    async close() {
        this.neighbours.rest();
        this._http.close();
        await this.gate.close();
        await this.clerks.close();
        await this.records.close();
    }

    /** Carries out a call that has come on a line. */
    async hear(caller, name, message) {
        const call = findCall(name);
        if (!call.byClerk) {
            const pay = () => this.gate.keep(caller, message.length + kRecord);
            return this.answer(caller, name, readPayload(message), this.records.changedFor(pay));
        }
        checkLogin(call, caller);
        if (call.grows) this.gate.keep(caller, call.grows(this.records, caller.userid, message.length));
        caller.reply(call.replies, await this.clerks.answer(caller.userid, call, message));
    }

    /** Carries out a call for somebody, by the same rules for players and neighbours. */
    async answer(caller, name, payload, records = this.records) {
        const call = findCall(name);
        checkPayload(call, payload);
        checkLogin(call, caller);
        const reply = await call.answer({ townhall: this, records, caller, userid: caller.userid }, payload);
        if (call.replies) caller.reply?.(call.replies, reply);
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

    /** Also what has left the shop: somebody may have paid for it before. */
    knowsProduct(productid, platform) {
        return this._products[platform].some(({ id }) => id === productid);
    }
}

function checkLogin({ beforeLogin }, { userid }) {
    if (!userid && !beforeLogin) throw new Refusal('NotLoggedIn', 'Log in first.');
}
