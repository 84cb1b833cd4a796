import { kShortestPart } from './limits.js';

/**
 * What a socket of `ws` knows of the message that is coming, and tells nobody: these are fields of its own. A test
 * notices when they have other names.
 */
export class Inbox {
    /** Whatever comes packed waits for its turn: `unpack` calls back with a function that ends it. */
    constructor({ _receiver, _extensions }, takeTurn) {
        this._receiver = _receiver;
        const packing = (this._packing = _extensions['permessage-deflate']);
        if (!packing) return;
        const unpack = packing.decompress.bind(packing);
        packing.decompress = (part, isLast, done) =>
            takeTurn((endTurn) =>
                unpack(part, isLast, (...result) => {
                    endTurn();
                    done(...result);
                }),
            );
    }

    /** Messages may be so long from now on. Longer ones aren't even unpacked. */
    allow(bytes) {
        this._receiver._maxPayload = bytes;
        this._receiver._maxFragments = bytes / kShortestPart;
        if (this._packing) this._packing._maxPayload = bytes;
    }

    /** The memory that half a message takes: a packed one may have become long. */
    get held() {
        const { _messageLength, _fragments } = this._receiver;
        return Math.max(_messageLength, _fragments.length * kShortestPart);
    }
}
