/** How much somebody may do, as sending messages: a reserve that fills up again by the second. */
export class Allowance {
    constructor(reserve, perSecond) {
        this._reserve = this._left = reserve;
        this._perSecond = perSecond;
        this._seen = performance.now();
    }

    /** false when the reserve is used up. */
    take(amount) {
        const now = performance.now();
        this._left =
            Math.min(this._reserve, this._left + ((now - this._seen) / 1000) * this._perSecond) - amount;
        this._seen = now;
        return this._left >= 0;
    }
}

/** One allowance for each of many. Those who have all of theirs left are forgotten. */
export class Allowances {
    constructor(reserve, perSecond) {
        Object.assign(this, { _reserve: reserve, _perSecond: perSecond });
        this._all = new Map();
        this._filledUp = 1000 * (reserve / perSecond);
    }

    /** false when the reserve of this one is used up. */
    take(one, amount) {
        const allowance = this._all.get(one) ?? new Allowance(this._reserve, this._perSecond);
        if (amount > 0 && !this._all.has(one)) {
            this._all.set(one, allowance);
            setTimeout(() => this._all.delete(one), this._filledUp).unref();
        }
        return allowance.take(amount);
    }
}
