import { statfs } from 'node:fs/promises';
import { isIPv6 } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';

import { WebSocketServer } from 'ws';

import { Connection, kShortestPacked } from './Connection.js';
import { Refusal } from './Refusal.js';
import { Turns } from './Turns.js';
import {
    accountLimits,
    addressLimits,
    kLongestMessage,
    kLongestOfStrangers,
    kShortestPart,
} from './limits.js';

const kMostConnections = 10_000;
const kMostMemory = 5e8;
/** For each address: what is read and answered in one pass of the event loop, and what is unpacked at once. */
const kMostInAPass = 4;
const kMostUnpacked = 2;
/** On the disk, for players who have a city already. */
const kRoomKept = 1e9;

const kPauseBetweenLooks = 250;
const kPauseBetweenPings = 25_000;
/** On a slow line the answer to a ping waits behind a city that is being sent, which may take minutes. */
const kPatienceWithPings = 120_000;
const kPauseBetweenVisitsToTheDisk = 60_000;
const kPatienceWithLeaving = 5000;

/**
 * Each message stands for itself. Whoever is sent a packed one keeps 200 kB of this memory busy, so only long answers are
 * worth it.
 */
const kPacking = {
    threshold: kShortestPacked,
    clientNoContextTakeover: true,
    serverNoContextTakeover: true,
    serverMaxWindowBits: 13,
    zlibDeflateOptions: { level: 3, memLevel: 6 },
    // In smaller pieces a packed city would take several times as long.
    zlibInflateOptions: { chunkSize: 131_072 },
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
        this._clerks = townhall.clerks;
        this.accounts = accountLimits();
        this.addresses = addressLimits();
        /** Also those who have left, until all is done that they have said. */
        this.connections = new Set();
        this._turns = new Turns(kMostInAPass);
        this._unpacking = new Turns(kMostUnpacked);
        /** In bytes: for all connections together, and free on the disk. */
        this.memory = kMostMemory;
        this.room = Infinity;
        this._isRoomShort = false;

        this._server = new WebSocketServer({
            noServer: true,
            path: '/socket.io/',
            // Until Connection.welcome().
            maxPayload: kLongestOfStrangers,
            maxFragments: kLongestOfStrangers / kShortestPart,
            perMessageDeflate: kPacking,
            clientTracking: false,
        });
        http.on('upgrade', (request, wire, head) => {
            wire.on('error', () => {}); // somebody is gone before their turn
            const address = addressOf(request);
            this.takeTurn(address, () =>
                this._server.handleUpgrade(request, wire, head, (socket) => {
                    socket.send(kGreeting);
                    this.connections.add(new Connection(townhall, socket, wire, address));
                    if (this.connections.size > kMostConnections) this._findStranger()?.cut('too many are here');
                }),
            );
        });
        this._timers = [
            setInterval(() => this._watchMemory(), kPauseBetweenLooks),
            setInterval(() => this._pingAll(), kPauseBetweenPings),
            setInterval(() => this._watchDisk(), kPauseBetweenVisitsToTheDisk),
        ];
        this._watchDisk();
    }

    /**
     * Each address has a few turns in every pass of the event loop, to be read or answered. Else all others would have to
     * wait for a thousand lines from there, and newcomers longest: in each pass one of them is let in.
     */
    takeTurn(address, work) {
        this._turns.take(address, (endTurn) => {
            setImmediate(endTurn);
            work();
        });
    }

    /** Likewise, for work that takes longer: it is called with a function that ends its turn. */
    unpack(address, work) {
        this._unpacking.take(address, work);
    }

    /** Lets somebody have an account. */
    register({ address }) {
        this._allow(this.room > kRoomKept && this.addresses.accounts.of(address).spend(1));
    }

    /**
     * Lets a player leave something on the disk. The own allowance pays, or else the one of all at the address; of the
     * last room each address has a small share, for players who have a city. Returns the allowance that has paid.
     */
    keep({ userid, address }, bytes) {
        const hasCity = userid && this._records.get('city', userid);
        const { kept, keptAtLast } = this.addresses;
        const payers =
            this.room > kRoomKept
                ? [userid && this.accounts.kept.of(userid), kept.of(address)]
                : [hasCity && keptAtLast.of(address)];
        const payer = payers.find((allowance) => allowance && allowance.spend(bytes));
        this._allow(payer);
        this.room -= bytes;
        return payer;
    }

    /** What was not needed after all. */
    giveBack(payer, bytes) {
        payer.giveBack(bytes);
        this.room += bytes;
    }

    /** Takes nobody else in, and gives those who are here some seconds to leave. */
    async close() {
        for (const timer of this._timers) clearInterval(timer);
        this._server.close();
        for (const connection of this.connections) connection.hangUp();
        const end = performance.now() + kPatienceWithLeaving;
        while (this.connections.size > 0 && performance.now() < end) await sleep(20);
        for (const connection of this.connections) connection.cut('is still here');
        this._clerks.forgetAll();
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

    /** Whoever holds too much goes, and when memory runs short those who hold most, themselves and with their address. */
    _watchMemory() {
        let all = 0;
        const heldBy = new Map();
        for (const connection of this.connections) {
            const { address } = connection;
            const held = connection.checkMemory();
            all += held;
            heldBy.set(address, (heldBy.get(address) ?? 0) + held);
        }
        if (all < this.memory) return;
        const shareOf = ({ address, held }) => heldBy.get(address) * held;
        const byMemory = (a, b) => shareOf(b) - shareOf(a);
        for (const connection of [...this.connections].sort(byMemory)) {
            if (all < this.memory) return;
            all -= connection.held;
            this._turnOut(connection, 'takes most of the memory');
        }
    }

    /** What nobody has read yet is dropped, too. */
    _turnOut(connection, reason) {
        connection.cut(reason);
        this._clerks.forget(connection);
    }

    _pingAll() {
        for (const connection of this.connections) connection.ping(kPatienceWithPings / kPauseBetweenPings);
    }

    async _watchDisk() {
        const { bavail, bsize } = await statfs(this._records.folder);
        this.room = bavail * bsize;
        const isShort = this.room <= kRoomKept;
        if (isShort && !this._isRoomShort) {
            console.error(`The disk runs short: nobody new is taken in until ${kRoomKept / 1e9} GB of it is free.`);
        }
        this._isRoomShort = isShort;
    }
}

/** Who asks. A proxy on this machine tells for whom it does. */
function addressOf({ socket, headers }) {
    const here = /^(::1$|(::ffff:)?127\.)/;
    const told = here.test(socket.remoteAddress) && headers['x-forwarded-for']?.split(',').at(-1).trim();
    const address = told || socket.remoteAddress;
    return isIPv6(address) && !address.includes('.') ? networkOf(address) : address;
}

/** Who has one IPv6 address has 2^64 of them: only the first four groups tell who it is. */
function networkOf(address) {
    const [first, last] = address.split('::').map((groups) => groups.split(':'));
    const zeros = last ? Array(8 - first.length - last.length).fill('0') : [];
    return [...first, ...zeros, ...(last ?? [])].slice(0, 4).join(':');
}
