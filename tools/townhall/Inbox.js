import { kShortestPart } from './limits.js';

/**
 * What a socket of `ws` knows of the message that is coming, and tells nobody: these are fields of its own. A test
 * notices when they have other names.
 */
export class Inbox {
    /** Whatever comes is read and unpacked by these two, each in its turn: see Gate.js. */
    constructor({ _receiver, _extensions }, { read, unpack }) {
        this._receiver = _receiver;
        const write = _receiver._write.bind(_receiver);
        _receiver._write = (bytes, encoding, done) =>
            read(() => (this._isClosed ? done() : write(bytes, encoding, done)));
        /** In how many parts the last message has come. */
        this.parts = 0;
        const takePart = _receiver.dataMessage.bind(_receiver);
        _receiver.dataMessage = (done) => {
            this.parts = _receiver._numFragments;
            takePart(done);
        };
        const packing = (this._packing = _extensions['permessage-deflate']);
        if (!packing) return;
        const decompress = packing.decompress.bind(packing);
        packing.decompress = (part, isLast, done) =>
            unpack((endTurn) =>
                decompress(part, isLast, (...result) => {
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

    /** What has come already isn't read any more, either. */
    close() {
        this._isClosed = true;
        this._receiver._bufferedBytes = 0;
        this.allow(1); // ends what is being unpacked
    }

    /** Of messages that have come at once, some may still wait to be read. */
    get isReading() {
        return this._receiver.writableLength > 0;
    }

    /** The memory that half a message takes: a packed one may have become long. */
    get held() {
        const { _messageLength, _fragments } = this._receiver;
        return Math.max(_messageLength, _fragments.length * kShortestPart);
    }
}
