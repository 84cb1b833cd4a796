import { randomBytes } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';

import { open } from 'lmdb';

const kPatience = 2000;
/** What a record takes on the disk beside its value. */
const kRecord = 200;

const sizeOf = (value) => (value === undefined ? 0 : kRecord + JSON.stringify(value).length);

// What nobody has waited for must not end the process for everybody. On a full disk the database tells the failure to
// whoever asked for a change, and once more to nobody.
process.on('unhandledRejection', (error) => {
    if (!error?.commitError) console.error('Nobody has heard:', error);
});

/** For a player, a chat, a club or a note. Nobody can guess it. */
export const newId = () => randomBytes(12).toString('hex');

/**
 * All that the town hall remembers. It survives a kill at any moment: a change is there whole or not at all.
 *
 * A key is a list, so what belongs together lies side by side: ['friend', mine, theirs].
 */
export class Records {
    constructor(folder) {
        this.folder = folder;
        this._file = open({ path: `${folder}/townhall.mdb` });
        this._records = this._file.openDB('records');
        // The saves of whole cities, several MB each, stay apart from what is read often.
        this._saves = this._file.openDB('saves', { encoding: 'string' });
    }

    get(...key) {
        return this._records.get(key);
    }

    /** Shows from now on what another thread has written. */
    refresh() {
        this._file.resetReadTxn();
    }

    /** What stands under all keys that begin so: [what follows in the key, value]. */
    list(...beginning) {
        return this._range(beginning, { start: beginning, end: [...beginning, '\uffff'] });
    }

    count(...beginning) {
        return this._records.getKeysCount({ start: beginning, end: [...beginning, '\uffff'] });
    }

    /** What follows in at most so many keys that begin so and go on with `first` or what comes after it. */
    keysFrom(first, count, ...beginning) {
        const range = { start: [...beginning, first], end: [...beginning, '\uffff'], limit: count };
        return [...this._records.getKeys(range)].map((key) => key[beginning.length]);
    }

    /** The same for keys that go on with a number below the limit: the highest ones, from the highest down. */
    newest(count, limit, ...beginning) {
        const range = { start: [...beginning, limit], end: beginning, reverse: true, limit: count + 1 };
        return this._range(beginning, range)
            .filter(([number]) => number < limit)
            .slice(0, count);
    }

    _range(beginning, range) {
        return [...this._records.getRange(range)].map(({ key, value }) => [key[beginning.length], value]);
    }

    save(userid) {
        return this._saves.get(userid);
    }

    /**
     * Carries out a change that other changes can't come between, and waits until it is written. The work gets
     * put(key, value), remove(key) and putSave(userid, text); what it returns is handed back. When it throws,
     * nothing has changed. `pay` hears by how many bytes the records grow, cities apart, and may throw as well.
     */
    async change(work, pay) {
        // Each write has a promise of its own, which fails with the whole change: on a full disk, say.
        const heed = (writing) => void Promise.resolve(writing).catch(() => {});
        let growth = 0;
        const note = (key, value) => {
            if (pay) growth += sizeOf(value) - sizeOf(this._records.get(key));
        };
        try {
            return await this._file.childTransaction(() => {
                const result = work({
                    put: (key, value) => {
                        note(key, value);
                        heed(this._records.put(key, value));
                    },
                    remove: (key) => {
                        note(key);
                        heed(this._records.remove(key));
                    },
                    putSave: (userid, save) => heed(this._saves.put(userid, save)),
                });
                if (growth > 0) pay(growth);
                return result;
            });
        } catch (error) {
            error.commitError?.catch(() => {});
            throw error;
        }
    }

    /** The same records for somebody who pays for what they grow. */
    changedFor(pay) {
        return Object.assign(Object.create(this), { change: (work) => this.change(work, pay) });
    }

    /** All that `change` has confirmed is written. After a full disk the database would wait for ever for more. */
    close() {
        return Promise.race([this._file.close(), sleep(kPatience, undefined, { ref: false })]);
    }
}
