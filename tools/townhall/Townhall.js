import { createServer } from 'node:http';
import { setTimeout as sleep } from 'node:timers/promises';

import { Clerks } from './Clerks.js';
import { Gate } from './Gate.js';
import { Neighbourhood } from './Neighbourhood.js';
import { Refusal } from './Refusal.js';
import { checkPayload, findCall } from './calls/calls.js';
import { readPayload } from './letters.js';
import { kLongestCall, kLongestMessage } from './limits.js';
import { sendPack } from './packs.js';
import { checksumOf } from './saves.js';

const kPatienceWithOthers = 5000;
/** For whoever connects and does not say what they want. */
const kPatienceWithSilence = 10_000;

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

        const patience = { headersTimeout: kPatienceWithSilence, connectionsCheckingInterval: 1000 };
        this._http = createServer(patience, (request, response) => sendPack(this._packs, request, response));
        // Else a single line could have thousands of files opened.
        this._http.maxRequestsPerSocket = 1;
        this.gate = new Gate(this, this._http);
    }

    async open(port, host) {
        await this.neighbours.moveIn(this._towns);
        for (const neighbour of this.neighbours) this._present.set(neighbour.userid, neighbour);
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
        const { length } = message;
        if (length > (call.bringsCity ? kLongestMessage : kLongestCall))
            throw new Refusal('InvalidData', 'No such call is so long.');
        if (!call.byClerk) {
            const pay = (bytes) => this.gate.keep(caller, bytes);
            return this.answer(caller, name, readPayload(message), this.records.changedFor(pay));
        }
        checkLogin(call, caller);
        const answer = () => this.clerks.answer(caller, call, message);
        const reply = await (call.bringsCity ? this._keepCity(caller, length, answer) : answer());
        caller.reply(call.replies, reply);
    }

    /** The player pays for what a city may grow by before it is read, and gets back what it hasn't grown by. */
    async _keepCity(caller, length, keep) {
        const { userid } = caller;
        const sizeOf = (city) => (city ? (city.size ?? length) : 0); // an older town hall has not noted it
        const before = sizeOf(this.records.get('city', userid));
        const most = Math.max(length - before, 0);
        const payer = this.gate.keep(caller, most);
        try {
            return await keep();
        } finally {
            const growth = Math.max(sizeOf(this.records.get('city', userid)) - before, 0);
            this.gate.giveBack(payer, most - growth);
        }
    }

    /** Carries out a call for somebody, by the same rules for players and neighbours. */
    async answer(caller, name, payload, records = this.records) {
        const call = findCall(name);
        checkPayload(call, payload);
        checkLogin(call, caller);
        const reply = await call.answer({ townhall: this, records, caller, userid: caller.userid }, payload);
        if (call.replies) caller.reply?.(call.replies, reply);
    }

    /** Before a new device is admitted: another one may finish what it has said until now, and is logged out. */
    async dismissFormer(userid, caller) {
        const former = this.present(userid);
        if (former && former !== caller) {
            // Not for ever: two lines may wait for each other.
            await Promise.race([former.finished(), sleep(kPatienceWithOthers, undefined, { ref: false })]);
            this._logOutOther(userid, caller);
        }
        // Its last city may be with a clerk, and would take the place of what the new device saves.
        await this.clerks.settled(userid);
    }

    admit(caller, userid) {
        this._logOutOther(userid, caller); // several may have come at the same time
        if (caller.userid !== userid) this.dismiss(caller);
        caller.userid = userid;
        caller.welcome();
        this._present.set(userid, caller);
        this.neighbours.welcome(userid);
    }

    /** One device at a time: whoever else is logged in to this account hears it. */
    _logOutOther(userid, caller) {
        const other = this.present(userid);
        if (!other || other === caller) return;
        this.dismiss(other);
        other.tell('loggedInOtherDevice', {});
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
