/** How much a player may send: a reserve that fills up again by the second. */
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
