import { once } from 'node:events';
import { Worker } from 'node:worker_threads';

import { Refusal } from './Refusal.js';

/** The last desk is for those who only want to look: nobody's save shall wait behind them. */
const kDesksForSaves = 2;
const kDeskForVisitors = kDesksForSaves;
const kCitiesAtHand = 8;

/**
 * Whole cities have several MB. Clerks check, keep and copy them, each in a thread of its own, so that the one
 * thread that answers all players is free again at once.
 */
export class Clerks {
    constructor(records, salt) {
        this._records = records;
        this._workerData = { folder: records.folder, salt };
        this._orders = new Map();
        this._keeping = new Map();
        this._nextId = 0;
        this._clerks = Array.from({ length: kDesksForSaves + 1 }, (_, desk) => this._hire(desk));
        this._atHand = new Map();
    }

    /** Resolves when the city is written; throws the Refusal of one that can't be kept. */
    async keep(userid, save, checksum) {
        const keeping = this._order('keep', { userid, save, checksum }, this._nextId % kDesksForSaves);
        this._keeping.set(userid, keeping);
        try {
            await keeping;
        } finally {
            if (this._keeping.get(userid) === keeping) this._keeping.delete(userid);
        }
    }

    /** Waits until the last city that the player has sent is written, or refused. */
    async settled(userid) {
        await this._keeping.get(userid)?.catch(() => {});
    }

    /** The letter that shows a player's city to visitors; undefined when there is none. */
    async show(userid) {
        const checksum = this._records.get('city', userid)?.checksum;
        const known = this._atHand.get(userid);
        this._atHand.delete(userid); // comes again as the newest
        const letter = known && known.checksum === checksum ? known.letter : this._order('show', userid);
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
        return this._order('findHouses', userid);
    }

    async close() {
        this._isClosing = true;
        await Promise.allSettled([...this._orders.values()].map(({ done }) => done));
        const ends = this._clerks.map((clerk) => once(clerk, 'exit'));
        for (const clerk of this._clerks) clerk.postMessage('close');
        await Promise.all(ends);
    }

    _order(service, wish, desk = kDeskForVisitors) {
        const id = this._nextId++;
        const order = { desk };
        order.done = new Promise((resolve, reject) => Object.assign(order, { resolve, reject }));
        this._orders.set(id, order);
        this._clerks[desk].postMessage({ id, service, wish });
        return order.done;
    }

    _hire(desk) {
        const clerk = new Worker(new URL('clerk.js', import.meta.url), { workerData: this._workerData });
        clerk.on('message', ({ id, answer, refusal, fault }) => {
            // Else this thread might still see the records as they were before.
            this._records.refresh();
            const { resolve, reject } = this._orders.get(id) ?? {};
            if (!this._orders.delete(id)) return; // given up already
            if (refusal) reject(new Refusal(refusal.type, refusal.message, refusal.property));
            else if (fault) reject(new Error(fault));
            else resolve(answer);
        });
        // A city may be made to exhaust whoever reads it. Then only those who waited at this desk hear of it.
        clerk.on('error', (error) => {
            for (const [id, order] of this._orders) {
                if (order.desk !== desk) continue;
                this._orders.delete(id);
                order.reject(error);
            }
            if (!this._isClosing) this._clerks[desk] = this._hire(desk);
        });
        return clerk;
    }
}
