/** Lets a few work at once for each address. All others from there wait, and nobody else waits for them. */
export class Turns {
    constructor(most) {
        this._most = most;
        this._queues = new Map();
    }

    /** The work is called with a function that ends its turn. */
    take(address, work) {
        if (!this._queues.has(address)) this._queues.set(address, { working: 0, waiting: [] });
        this._queues.get(address).waiting.push(work);
        this._callNext(address);
    }

    _callNext(address) {
        const queue = this._queues.get(address);
        if (queue.waiting.length > 0 && queue.working < this._most) {
            ++queue.working;
            queue.waiting.shift()(() => {
                --queue.working;
                this._callNext(address);
            });
        } else if (queue.working === 0) {
            this._queues.delete(address);
        }
    }
}
