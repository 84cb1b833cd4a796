import { statfs } from 'node:fs/promises';
import { isIPv6 } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';

import { WebSocketServer } from 'ws';

import { Connection } from './Connection.js';
import { Refusal } from './Refusal.js';
import { accountLimits, addressLimits } from './limits.js';

/** A city of several MB fits; whoever sends more loses the connection. */
const kLongestMessage = 10e6;
const kMostConnections = 10_000;
/** In bytes, for all connections together. */
const kMostMemory = 1e9;
/** On the disk, for players who have a city already. */
const kRoomKept = 1e9;

const kPauseBetweenLooks = 250;
const kPauseBetweenPings = 25_000;
/** On a slow line the answer to a ping waits behind a city that is being sent, which may take minutes. */
const kPatienceWithPings = 120_000;
const kPauseBetweenVisitsToTheDisk = 60_000;
const kPatienceWithLeaving = 5000;

/**
 * Cities shrink to a tenth. Each message stands for itself. Whoever is sent a packed one keeps 200 kB of this memory busy,
 * so only long answers are worth it, as the configuration and cities.
 */
const kPacking = {
    threshold: 20_000,
    clientNoContextTakeover: true,
    serverNoContextTakeover: true,
    serverMaxWindowBits: 13,
    zlibDeflateOptions: { level: 3, memLevel: 6 },
};

const kGreeting = `0${JSON.stringify({
    sid: 'townhall',
    upgrades: [],
    maxPayload: kLongestMessage,
    pingInterval: kPauseBetweenPings,
    pingTimeout: kPatienceWithPings,
})}`;

/**
 * Where connections come in, and where it is watched from their first moment on what they cost. Who takes more than a
 * player ever needs is cut off; what costs nobody anything, as a new account, is counted by the address. limits.js tells
 * how much is allowed.
 */
export class Gate {
    constructor(townhall, http) {
        this._records = townhall.records;
        this.accounts = accountLimits();
        this.addresses = addressLimits();
        /** Also those who have left, until all is done that they have said. */
        this.connections = new Set();
        this._hasRoom = true;

        const options = { maxPayload: kLongestMessage, perMessageDeflate: kPacking, clientTracking: false };
        this._server = new WebSocketServer({ server: http, path: '/socket.io/', ...options });
        this._server.on('connection', (socket, request) => {
            socket.send(kGreeting);
            this.connections.add(new Connection(townhall, socket, request.socket, addressOf(request)));
            if (this.connections.size > kMostConnections) this._findStranger()?.cut('too many are here');
        });
        this._timers = [
            setInterval(() => this._watchMemory(), kPauseBetweenLooks),
            setInterval(() => this._pingAll(), kPauseBetweenPings),
            setInterval(() => this._watchDisk(), kPauseBetweenVisitsToTheDisk),
        ];
        this._watchDisk();
    }

    /** Lets somebody have an account. */
    register({ address }) {
        this._allow(this._hasRoom && this.addresses.accounts.of(address).spend(1));
    }

    /** Lets a player leave something on the disk: the own allowance pays, or else the one of all at the address. */
    keep({ userid, address }, bytes) {
        const hasRoom = this._hasRoom || (userid && this._records.get('city', userid));
        const isPaidAlone = userid && this.accounts.kept.of(userid).spend(bytes);
        this._allow(hasRoom && (isPaidAlone || this.addresses.kept.of(address).spend(bytes)));
    }

    /** Takes nobody else in, and gives those who are here some seconds to leave. */
    async close() {
        for (const timer of this._timers) clearInterval(timer);
        this._server.close();
        for (const connection of this.connections) connection.hangUp();
        const end = performance.now() + kPatienceWithLeaving;
        while (this.connections.size > 0 && performance.now() < end) await sleep(20);
        for (const connection of this.connections) connection.cut('is still here');
        await Promise.all([...this.connections].map((connection) => connection.finished()));
    }

    _allow(isAllowed) {
        if (!isAllowed) throw new Refusal('TooMany', 'The town hall has no room for more. Try again later.');
    }

    _findStranger() {
        for (const connection of this.connections) {
            if (connection.isOpen && !connection.userid) return connection;
        }
    }

    /** Whoever holds too much goes, and when memory runs short those who hold most of it. */
    _watchMemory() {
        let all = 0;
        for (const connection of this.connections) all += connection.checkMemory();
        if (all < kMostMemory) return;
        for (const connection of [...this.connections].sort((a, b) => b.held - a.held)) {
            if (all < kMostMemory) return;
            all -= connection.held;
            connection.cut('takes most of the memory');
        }
    }

    _pingAll() {
        for (const connection of this.connections) connection.ping(kPatienceWithPings / kPauseBetweenPings);
    }

    async _watchDisk() {
        const { bavail, bsize } = await statfs(this._records.folder);
        this._hasRoom = bavail * bsize > kRoomKept;
    }
}

/** Who asks. A proxy on this machine tells for whom it does; who has one IPv6 address has 2^64 of them. */
function addressOf({ socket, headers }) {
    const here = /^(::1$|(::ffff:)?127\.)/;
    const told = here.test(socket.remoteAddress) && headers['x-forwarded-for']?.split(',').at(-1).trim();
    const address = told || socket.remoteAddress;
    return isIPv6(address) && !address.includes('.') ? address.split(':').slice(0, 4).join(':') : address;
}
