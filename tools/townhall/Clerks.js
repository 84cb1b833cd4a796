import { once } from 'node:events';
import { Worker } from 'node:worker_threads';

import { Allowances } from './Allowance.js';
import { Refusal } from './Refusal.js';

const kClerks = 3;
const kCitiesAtHand = 8;
const kBytesReadInAMillisecond = 1e5;
/** In bytes. Few cities are longer. */
const kShort = 1e6;
/**
 * A whole city is read into the first room, and thrown away at once. In less, it would be moved about several times.
 * The second holds what was moved after all: without a limit it would only be cleared once it had grown by a gigabyte.
 */
const kRoomToRead = { maxYoungGenerationSizeMb: 128, maxOldGenerationSizeMb: 600 };
/** In ms of a clerk's time by the second: who takes no more is never behind others. */
const kFreeForAccount = 100;
const kFreeForAddress = 1000;

/**
 * Whole cities have several MB, and some questions concern a thousand players. Clerks deal with them, each in a thread
 * of its own, so that the one thread that hears all players is free again at once. Whoever keeps them busy least comes
 * first, by account and by address: those who ask without end wait for each other, and so do their new accounts.
 *
 * A clerk has one order at a time, until it is written. Nobody else can write meanwhile, and the database needs the
 * clerk for it, who must not be reading a giant city then.
 */
export class Clerks {
    constructor(records, salt) {
        this._records = records;
        this._workerData = { folder: records.folder, salt };
        this._waiting = [];
        this._nextId = 0;
        this._desks = Array.from({ length: kClerks }, () => this._hire());
        this._timeOfAccounts = new Allowances(0, kFreeForAccount);
        this._timeOfAddresses = new Allowances(0, kFreeForAddress);
        this._atHand = new Map();
    }

    /** The letter that answers a call; throws the Refusal of one that can't be carried out. The message is gone then. */
    answer(caller, { name, fetchesCity = false }, message) {
        const { userid } = caller;
        // Long ones have their memory for themselves, and needn't be copied.
        const hasOwnMemory = message.length === message.buffer.byteLength;
        const own = hasOwnMemory ? message : new Uint8Array(message);
        const bytes = own.length + (fetchesCity ? this._sizeOf(userid) : 0);
        return this._order(caller, 'answer', { userid, name, message: own }, bytes);
    }

    /** Drops the messages of this caller that nobody has read yet. Others may wait for the same city to visit. */
    forget(caller) {
        this._drop((order) => order.caller === caller && order.service === 'answer');
    }

    /** Drops all that nobody is busy with. */
    forgetAll() {
        this._drop(() => true);
    }

    /** Waits until the last city that the player has sent is written, or refused. */
    async settled(userid) {
        await Promise.allSettled(
            this._orders()
                .filter((order) => order.userid === userid && order.service === 'answer')
                .map(({ done }) => done),
        );
    }

    /** The letter that shows a player's city to a visitor; undefined when there is none. */
    async show(userid, caller) {
        const checksum = this._records.get('city', userid)?.checksum;
        const known = this._atHand.get(userid);
        this._atHand.delete(userid); // comes again as the newest
        const letter =
            known && known.checksum === checksum
                ? known.letter
                : this._order(caller, 'show', userid, this._sizeOf(userid));
        this._atHand.set(userid, { checksum, letter });
        if (this._atHand.size > kCitiesAtHand) this._atHand.delete(this._atHand.keys().next().value);
        try {
            return await letter;
        } catch (error) {
            this._atHand.delete(userid);
            throw error;
        }
    }

    /** The cells of the houses that a parade can cheer up. */
    findHouses(userid) {
        return this._order({ userid }, 'findHouses', userid, this._sizeOf(userid));
    }

    async close() {
        this._isClosing = true;
        await Promise.allSettled(this._orders().map(({ done }) => done));
        const ends = this._desks.map(({ clerk }) => once(clerk, 'exit'));
        for (const { clerk } of this._desks) clerk.postMessage('close');
        await Promise.all(ends);
    }

    /** Of a city. An older town hall has not noted it. */
    _sizeOf(userid) {
        return this._records.get('city', userid)?.size ?? kShort;
    }

    _order(caller, service, wish, bytes) {
        const { userid, address } = caller;
        const order = { id: this._nextId++, userid, address, caller, service, wish, bytes };
        order.done = new Promise((resolve, reject) => Object.assign(order, { resolve, reject }));
        this._waiting.push(order);
        this._handOut();
        return order.done;
    }

    _drop(isDropped) {
        const dropped = this._waiting.filter(isDropped);
        this._waiting = this._waiting.filter((order) => !isDropped(order));
        for (const { reject } of dropped) reject(new Refusal('TooMany', 'There is no room for this.'));
    }

    /** All that is not done yet. */
    _orders() {
        return [...this._waiting, ...this._desks.flatMap(({ order }) => order ?? [])];
    }

    _handOut() {
        for (const desk of this._desks) {
            const order = desk.order ? undefined : this._findNext(desk);
            if (!order) continue;
            this._waiting.splice(this._waiting.indexOf(order), 1);
            Object.assign(desk, { order, begun: performance.now() });
            const { id, service, wish } = order;
            desk.clerk.postMessage({ id, service, wish }, wish.message ? [wish.message.buffer] : []);
        }
    }

    _findNext(desk) {
        const timeFor = (order) =>
            this._timesOf(order).reduce(
                (sum, { debt }) => sum + debt,
                order.bytes / kBytesReadInAMillisecond,
            );
        const isLong = ({ bytes }) => bytes >= kShort;
        // One of them always has time for what is short, and no address keeps all others busy.
        const addresses = this._desks.flatMap(({ order }) => (order && isLong(order) ? order.address : []));
        const isForAll = desk !== this._desks[0];
        let next;
        let least = Infinity;
        for (const order of this._waiting) {
            if (isLong(order) && (!isForAll || addresses.includes(order.address))) continue;
            const time = timeFor(order);
            if (time < least) [next, least] = [order, time];
        }
        return next;
    }

    /** The order that the clerk was busy with, who has time for the next one now. */
    _freeDesk(desk) {
        const { order, begun } = desk;
        desk.order = undefined;
        for (const time of order ? this._timesOf(order) : []) time.take(performance.now() - begun);
        return order;
    }

    /** What has been spent on whoever asks. */
    _timesOf({ userid, address }) {
        return [this._timeOfAccounts.of(userid), this._timeOfAddresses.of(address)];
    }

    _hire(desk = {}) {
        const options = { workerData: this._workerData, resourceLimits: kRoomToRead };
        desk.clerk = new Worker(new URL('clerk.js', import.meta.url), options);
        desk.clerk.on('message', ({ id, answer, refusal, fault }) => {
            // A clerk who has ended may have answered before.
            if (desk.order?.id !== id) return;
            const { resolve, reject } = this._freeDesk(desk);
            // Else this thread might still see the records as they were before.
            this._records.refresh();
            if (refusal) reject(new Refusal(refusal.type, refusal.message, refusal.property));
            else if (fault) reject(new Error(fault));
            else if (answer instanceof Uint8Array) resolve(asBuffer(answer));
            else resolve(answer);
            this._handOut();
        });
        // A city may be made to exhaust whoever reads it. Then only the one who sent it hears of it.
        desk.clerk.on('error', (error) => {
            const order = this._freeDesk(desk);
            if (!this._isClosing) this._hire(desk);
            order?.reject(error);
            this._handOut();
        });
        return desk;
    }
}

const asBuffer = ({ buffer, byteOffset, length }) => Buffer.from(buffer, byteOffset, length);
