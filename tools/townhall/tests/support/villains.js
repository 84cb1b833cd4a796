import { randomBytes } from 'node:crypto';
import { connect } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { Worker, isMainThread, workerData } from 'node:worker_threads';
import { constants, deflateRawSync } from 'node:zlib';

import { Player, cityOf, saveOf } from './townhall.js';

const kPause = 50;
const kPatience = 5000;
const kMany = 200;

const times = (count, work) => Array.from({ length: count }, (_, i) => work(i));
/** Made when somebody needs it first. */
const lazily = (make) => {
    let made;
    return () => (made ??= make());
};

const largeSave = lazily(() => saveOf(cityOf({ houses: ['x'.repeat(5.9e6)] })));
const longestRecord = {
    ...{ name: 'n'.repeat(190), imageUrl: 'i'.repeat(790), status: 's'.repeat(590) },
    socialInfo: { fb: { uname: 'u'.repeat(190), image: 'i'.repeat(790) } },
};

// Bytes as they go over the wire. Made once, they cost whoever sends them next to nothing.

const kHeads = { begin: 0x01, goOn: 0x00, end: 0x80, packed: 0xc1 };

/** A frame whose mask is 0. */
function frame(kind, payload = Buffer.alloc(0)) {
    const head = Buffer.from([kHeads[kind], 0xff, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]);
    head.writeUInt32BE(payload.length, 6);
    return Buffer.concat([head, payload]);
}
export const packed = (text) => {
    const options = { finishFlush: constants.Z_SYNC_FLUSH };
    return frame('packed', deflateRawSync(text, options).subarray(0, -4));
};
export const packedSave = (city) =>
    packed(`42${JSON.stringify(['pushState', JSON.stringify(saveOf(city))])}`);

const kRecords = `[${'{},'.repeat(3.2e6)}{}]`;
/** What no game sends. */
export const wires = {
    parts: lazily(() =>
        Buffer.concat([frame('begin'), ...Array(16_000).fill(frame('goOn', Buffer.from('x')))]),
    ),
    emptyParts: lazily(() => Buffer.concat([frame('begin'), ...Array(16_000).fill(frame('goOn'))])),
    partsThatEnd: lazily(() => {
        const parts = Array(4000).fill(frame('goOn'));
        return Buffer.concat(Array(20).fill([frame('begin'), ...parts, frame('end', Buffer.from('3'))]).flat());
    }),
    pings: lazily(() => Buffer.concat(Array(5000).fill(Buffer.from([0x89, 0x80, 0, 0, 0, 0])))),
    records: lazily(() => packed(`42["getCurrentTime",${kRecords}]`)),
    recordsForClerks: lazily(() => packed(`42["getFriends",${kRecords}]`)),
    nonsense: lazily(() => packed('x'.repeat(9e6))),
    cityOfRecords: lazily(() => packedSave(cityOf({ houses: Array(1.9e6).fill({}) }))),
    giantCity: lazily(() => {
        const houses = [randomBytes(1.5e6).toString('hex'), 'x'.repeat(2.8e6)];
        return packedSave(cityOf({ houses }));
    }),
};

/** What somebody may do who knows the town hall's address. */
const villainies = {
    'asks without end': (player) => times(3000, () => player.say('getCurrentTime')),
    'sends large cities that pack small': async (player) => {
        for (;;) await player.ask('pushState', largeSave(), 'statePushed');
    },
    'fetches a large city without end': async (player) => {
        await player.ask('pushState', largeSave(), 'statePushed');
        for (;;) await player.ask('pullState', {}, 'state');
    },
    'asks for hundreds of the longest records': async (player) => {
        const city = cityOf();
        Object.assign(city.gameController.player, longestRecord);
        await player.push(city);
        const { list } = await player.ask('getRndPlayers', { number: 100 }, 'rndPlayers');
        const question = { userids: list.map(({ userid }) => userid), filter: ['gameController.player'] };
        for (;;) await player.ask('getPlayersStates', question, 'playersStates');
    },
    'reads nothing': async (player) => {
        await player.push(cityOf({ houses: [randomBytes(3e6).toString('base64')] }));
        player.stopReading();
        times(kMany, () => player.say('pullState'));
    },
    'begins messages and ends none': (player) => {
        times(9, () => player.line.send('x'.repeat(1e6), { fin: false, compress: true }));
    },
    'speaks nonsense': (player) => {
        times(kMany, (i) => player.socket.emit(`call ${i}\n`, { length: { valueOf: 1, toString: 1 } }));
        player.socket.io.engine.write('0/room,');
    },
    'comes and goes': (player) => player.line.terminate(),
};

/** What costs little or next to nothing, each with the number of lines that do it at once. */
export const cheapAttacks = {
    'endless parts': { lines: 1200, asStranger: true, does: (player) => player.write(wires.parts()) },
    'empty parts': { lines: 50, does: (player) => pour(player, wires.emptyParts()) },
    pings: { lines: 50, does: (player) => pour(player, wires.pings()) },
    'records without end': { lines: 10, does: (player) => player.write(wires.records()) },
    'packed nonsense': { lines: 25, asStranger: true, does: (player) => player.write(wires.nonsense()) },
    'a question of each': { lines: 60, does: (player) => player.write(wires.recordsForClerks()) },
    'cities of nothing': { lines: 600, does: (player) => player.write(wires.cityOfRecords()) },
    'giant cities': {
        lines: 250,
        // All together as fast as 1 Gbit/s carries them.
        async does(player) {
            const city = wires.giantCity();
            for (let sent = 0; sent < city.length; sent += 1e5) {
                player.write(city.subarray(sent, sent + 1e5));
                await sleep(200);
            }
        },
    },
    'logins without end': {
        lines: 100,
        async does(player) {
            for (;;) await player.ask('login', player.credentials, 'loggedIn');
        },
    },
    'packs at once': {
        lines: 22,
        does(player, { url }) {
            const { hostname, port } = new URL(url);
            const line = connect(port, hostname).on('error', () => {});
            line.write('GET /packs/pack.zip HTTP/1.1\r\nHost: x\r\n\r\n'.repeat(1000));
            line.pause();
        },
    },
};

async function pour(player, bytes) {
    for (let i = 0; i < 100 && player.socket.connected; ++i) {
        player.write(bytes);
        await sleep(kPause);
    }
}

/** So many of them in a thread of their own, one kind after the other, until `leave` is called or time is up. */
export const sendVillains = (townhall, count, seconds) => send(townhall, { count, seconds });

/** All lines of one of the cheap attacks, likewise. */
export const attack = (townhall, name, seconds) => send(townhall, { name, seconds });

function send({ url, address }, task) {
    const worker = new Worker(fileURLToPath(import.meta.url), { workerData: { url, address, ...task } });
    return { leave: () => worker.terminate() };
}

async function misbehave(townhall, { asStranger, does }, end) {
    while (performance.now() < end) {
        try {
            const player = await (asStranger ? Player.connected(townhall) : Player.newcomer(townhall));
            // Until the connection is cut, but not for ever.
            Promise.resolve(does(player, townhall)).catch(() => {});
            await Promise.race([player.whenGone(), sleep(kPatience)]);
            player.line.terminate();
        } catch {
            // Nobody is let in just now.
        }
        await sleep(kPause);
    }
}

if (!isMainThread) {
    const { name, count, seconds, ...townhall } = workerData;
    const end = performance.now() + seconds * 1000;
    const kinds = name ? [cheapAttacks[name]] : Object.values(villainies).map((does) => ({ does }));
    times(count ?? cheapAttacks[name].lines, (i) => misbehave(townhall, kinds[i % kinds.length], end));
}
