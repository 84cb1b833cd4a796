const kPauseBetweenVisits = 60_000;

/** How much somebody may do, as sending messages: a reserve that fills up again by the second. */
export class Allowance {
    constructor(reserve, perSecond) {
        this._reserve = this._left = reserve;
        this._perSecond = perSecond;
        this._seen = performance.now();
    }

    /** false when more was taken than there was. */
    take(amount) {
        const now = performance.now();
        this._left =
            Math.min(this._reserve, this._left + ((now - this._seen) / 1000) * this._perSecond) - amount;
        this._seen = now;
        return this._left >= 0;
    }

    /** Takes it only if there is so much. */
    spend(amount) {
        return this.has(amount) && this.take(amount);
    }

    giveBack(amount) {
        this.take(-amount);
    }

    /** How much more was taken than there was. */
    get debt() {
        this.take(0);
        return Math.max(-this._left, 0);
    }

    has(amount) {
        this.take(0);
        return this._left >= amount;
    }

    isWhole() {
        return this.has(this._reserve);
    }
}

/** One allowance for each of many. Those who have all of theirs left are forgotten. */
export class Allowances {
    constructor(reserve, perSecond) {
        this._all = new Map();
        this._make = () => new Allowance(reserve, perSecond);
        setInterval(() => this._forget(), kPauseBetweenVisits).unref();
    }

    of(one) {
        if (!this._all.has(one)) this._all.set(one, this._make());
        return this._all.get(one);
    }

    _forget() {
        for (const [one, allowance] of this._all) if (allowance.isWhole()) this._all.delete(one);
    }
}
