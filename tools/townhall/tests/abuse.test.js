import assert from 'node:assert/strict';
import { randomBytes } from 'node:crypto';
import { EventEmitter, once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { after, before, test } from 'node:test';
import { setTimeout as sleep } from 'node:timers/promises';

import { WebSocket, WebSocketServer } from 'ws';

import { Clerks } from '../Clerks.js';
import { Connection } from '../Connection.js';
import { Gate } from '../Gate.js';
import { Inbox } from '../Inbox.js';
import { Log } from '../Log.js';
import { Neighbour } from '../Neighbour.js';
import { Records } from '../Records.js';
import { Townhall } from '../Townhall.js';
import { Trouble } from '../Trouble.js';
import { calls } from '../calls/calls.js';
import { kShortestPart } from '../limits.js';
import { Player, cityOf, openTownhall, saveOf, tables, until } from './support/townhall.js';
import { packed, packedSave, wires } from './support/villains.js';

let townhall;
before(async () => (townhall = await openTownhall()));
after(() => townhall.remove());

const times = (count, work) => Array.from({ length: count }, (_, i) => work(i));
/** Parts of one message that never ends. */
const begin = ({ line }, count, part, compress) =>
    times(count, () => line.send(part, { fin: false, compress }));

const kReasonsToCut = /: (.* too much.*|speaks another language|Max payload .*|Too many .*)$/m;

test('whoever does what no game does loses the connection, and the others notice nothing', async () => {
    const neighbour = await Player.newcomer(townhall);
    const asStranger = () => Player.connected(townhall);
    const asPlayer = () => Player.newcomer(townhall);
    for (const [name, enter, send] of [
        ['a flood of calls', asPlayer, (player) => times(3000, () => player.say('getCurrentTime'))],
        ['a flood that packs small', asPlayer, (player) => times(6, () => player.say('x', 'x'.repeat(9e6)))],
        ['a giant message', asPlayer, (player) => player.say('pushState', { data: 'x'.repeat(12e6) })],
        ['a giant one in parts', asPlayer, (player) => begin(player, 12, 'x'.repeat(1e6), true)],
        ['a binary message', asPlayer, ({ socket }) => socket.emit('getCurrentTime', randomBytes(9))],
        ['no message of this protocol', asPlayer, ({ line }) => line.send('49nonsense')],
        ['calls without an account', asStranger, (player) => times(200, () => player.say('login'))],
        ['rooms that nobody knows', asStranger, ({ line }) => times(200, (i) => line.send(`40/room${i},`))],
        ['a large message of nobody', asStranger, (player) => player.say('x', 'x'.repeat(2e5))],
        ['half a message of nobody', asStranger, (player) => begin(player, 2, randomBytes(1e6), false)],
        ['half a packed message of nobody', asStranger, (player) => begin(player, 9, 'x'.repeat(1e6), true)],
        ['a message that packs small, of nobody', asStranger, (player) => player.write(wires.nonsense())],
        ['thousands of parts', asStranger, (player) => player.write(wires.parts())],
        ['parts of nothing', asPlayer, (player) => player.write(wires.emptyParts())],
        ['short messages in thousands of parts', asPlayer, (player) => player.write(wires.partsThatEnd())],
        ['a flood of pings', asPlayer, (player) => player.write(wires.pings())],
    ]) {
        const player = await enter();
        const saidBefore = townhall.said.length;
        const said = () => townhall.said.slice(saidBefore).join('\n');
        send(player);
        await player.whenGone();
        await until(() => / gone: /.test(said()));
        // Else its client may have broken off by itself, at the next ping.
        assert.match(said(), kReasonsToCut, name);
        assert.ok((await neighbour.ask('getCurrentTime', {}, 'currentTime')).date_ts > 0, name);
    }
});

test('strange events are refused, whatever they bring, and write no lines of their own into the log', async () => {
    const player = await Player.newcomer(townhall);
    const strange = { length: { valueOf: 1, toString: 1 } };
    for (const event of [
        ['getCurrentTime', strange],
        ['getCurrentTime', '{}', '{}'],
        ['getCurrentTime'],
        ['x\n12:00:00.000 otto >>> pullState {}', '{}'],
        ['x'.repeat(1000), '{}'],
        [strange],
    ]) {
        player.socket.emit(...event);
        assert.match((await player.hear('error')).type, /^(InvalidData|UnknownCall)$/, `${event[0]}`);
    }
    const isWhole = (line) => /^[\d:.]{12} \w+ |open on/.test(line) && line.length < 500;
    assert.deepEqual(
        townhall.said.filter((line) => !isWhole(line)),
        [],
    );
    assert.ok(!townhall.said.some((line) => line.startsWith('12:00:00.000 otto')));
});

async function refusalOfNewcomer(hall) {
    const newcomer = await Player.connected(hall);
    return (await newcomer.ask('register', { deviceid: 'a', platform: 'ios' }, 'error')).type;
}

test('what one address may leave here is limited, and whoever has a city goes on', async () => {
    const hall = await openTownhall();
    const from = (address) => Player.newcomer({ ...hall, address });
    const cityOfSize = (bytes) => cityOf({ houses: ['x'.repeat((bytes * 3) / 4)] });
    const refusal = async (player, call, payload) => (await player.ask(call, payload, 'error')).type;
    try {
        await hall.wish('allow kept 5e6');
        const regular = await from('203.0.113.7');
        await regular.push(cityOfSize(4.5e6));
        const newcomer = await from('203.0.113.7');
        assert.equal(await refusal(newcomer, 'pushState', saveOf(cityOfSize(1e6))), 'TooMany');
        await newcomer.push(cityOfSize(1e5));
        await regular.push(cityOfSize(4.6e6));
        await (await from('198.51.100.1')).push(cityOfSize(1e6));
        // What isn't written costs nothing.
        const damaged = { ...saveOf(cityOfSize(4e5)), checksum: 'wrong' };
        for (let i = 0; i < 5; ++i)
            assert.equal(await refusal(newcomer, 'pushState', damaged), 'InvalidState');
        await newcomer.push(cityOfSize(2e5));

        await hall.wish('allow accounts 1');
        await from('2001:db8:0:1::5');
        const another = await Player.connected({ ...hall, address: '2001:db8:0:1::6' });
        const device = { deviceid: 'a', platform: 'ios' };
        assert.equal(await refusal(another, 'register', device), 'TooMany');
        await another.ask('login', regular.credentials, 'loggedIn');
        await another.push(cityOfSize(4.6e6));
        await from('2001:db8:0:2::5');
        await from('2001:db8::5');
        assert.equal(await refusalOfNewcomer({ ...hall, address: '2001:db8::6' }), 'TooMany');
    } finally {
        await hall.remove();
    }
});

test('only a city may be long: whatever else is, stays unread', async () => {
    for (const call of ['getCurrentTime', 'getFriends']) {
        const player = await Player.newcomer(townhall);
        player.write(packed(`42["${call}",${' '.repeat(5e6)}"{}"]`));
        assert.equal((await player.hear('error')).type, 'InvalidData', call);
        await player.push(cityOf({ houses: ['x'.repeat(5.8e6)] }));
    }
});

test('sockets tell how much of a message has come, and heed how long it may be', async () => {
    const server = new WebSocketServer({ port: 0, maxPayload: 10, maxFragments: 1, perMessageDeflate: true });
    await once(server, 'listening');
    for (const compress of [false, true]) {
        const line = new WebSocket(`ws://127.0.0.1:${server.address().port}`);
        const [[socket]] = await Promise.all([once(server, 'connection'), once(line, 'open')]);
        let turns = 0;
        let reads = 0;
        const inbox = new Inbox(socket, {
            read: (work) => setImmediate(work, ++reads),
            unpack: (work) => work(() => ++turns),
        });
        inbox.allow(1e6);
        const hasCome = (part, held) => {
            line.send(part, { fin: false, compress });
            return until(() => inbox.held === held);
        };
        await hasCome('x', kShortestPart);
        await hasCome('x', 2 * kShortestPart);
        await hasCome('x'.repeat(5e5), 5e5 + 2);
        line.send('x', { compress });
        assert.equal((await once(socket, 'message'))[0].length, 5e5 + 3);
        assert.equal(turns, compress ? 4 : 0);
        assert.ok(reads >= 4);
        assert.equal(inbox.parts, 4);

        let pings = 0;
        socket.on('ping', () => ++pings && inbox.close());
        line._socket.write(wires.pings());
        line.terminate();
        await once(socket, 'close');
        assert.equal(pings, 1);
    }
    server.close();
});

/** What a gate needs of its town hall. */
const gateside = (folder = tmpdir()) => ({ records: { folder }, clerks: { forget() {}, forgetAll() {} } });

test('only a proxy on this machine tells for whom it asks', async () => {
    const http = new EventEmitter();
    const gate = new Gate(gateside(), http);
    let asked;
    gate.takeTurn = (address) => void (asked = address);
    // A proxy adds to what it was told itself.
    const headers = { 'x-forwarded-for': '192.0.2.1, 203.0.113.1' };
    for (const [remoteAddress, expected] of [
        ['127.0.0.1', '203.0.113.1'],
        ['::ffff:127.0.0.1', '203.0.113.1'],
        ['198.51.100.7', '198.51.100.7'],
    ]) {
        http.emit('upgrade', { socket: { remoteAddress }, headers }, new EventEmitter());
        assert.equal(asked, expected, remoteAddress);
    }
    await gate.close();
});

test('of a thousand lines from one address a few are read at a time, and nobody waits for the rest', async () => {
    const gate = new Gate(gateside(), new EventEmitter());
    const read = [];
    times(1000, (i) => gate.takeTurn('203.0.113.1', () => read.push(i)));
    gate.takeTurn('198.51.100.1', () => read.push('mira'));
    assert.ok(read.indexOf('mira') < 10 && read.length < 10, `${read}`);
    await until(() => read.length === 1001);
    await gate.close();
});

test('of a thousand calls from one address a few are answered at a time, and nobody waits for the rest', async () => {
    const heard = [];
    const hear = ({ address }) => void heard.push(address);
    const hall = { ...gateside(), log: new Log(), trouble: new Trouble(), hear };
    hall.gate = new Gate(hall, new EventEmitter());
    const ask = (address) => {
        const socket = new EventEmitter();
        const _receiver = { _write() {}, dataMessage() {} };
        new Connection(hall, Object.assign(socket, { _receiver, _extensions: {} }), { bytesRead: 0 }, address);
        socket.emit('message', Buffer.from('42["getCurrentTime","{}"]'));
    };
    times(1000, () => ask('203.0.113.1'));
    ask('198.51.100.1');
    await until(() => heard.length === 1001);
    await hall.gate.close();
    assert.ok(heard.indexOf('198.51.100.1') < 10, `after ${heard.indexOf('198.51.100.1')}`);
});

test('new accounts of one address wait for each other, and nobody for them', async () => {
    const from = (address) => Player.newcomer({ ...townhall, address });
    const player = await from('198.51.100.1');
    const large = cityOf({ houses: Array(1.5e5).fill({ id: 'small_cafe_1' }) });
    for (let i = 0; i < 3; ++i) await player.push(large);
    const crowd = await Promise.all(times(10, () => from('203.0.113.1')));
    // It takes long to read, and is refused: the disk has no part in this.
    const noCity = packedSave({ gameController: { mapobjects: Array(1e6).fill({}) } });
    for (const one of crowd) one.write(noCity);
    let before = 0;
    const isRead = crowd.map((one) => one.hear('error').then(() => ++before));
    await Promise.any(isRead);
    await player.ask('pullState', {}, 'state');
    assert.ok(before < 6, `${before} of them came first`);
    await Promise.all(isRead);
    for (const one of crowd) one.leave();
});

test('when memory runs short, those go who wait for most of it', async () => {
    const hall = await openTownhall();
    try {
        const player = await Player.newcomer(hall);
        const crowd = await Promise.all(times(9, () => Player.newcomer(hall)));
        await hall.wish('lack memory 3e7');
        for (const one of crowd) one.write(wires.cityOfRecords());
        await Promise.any(crowd.map((one) => one.whenGone()));
        await player.push(cityOf());
    } finally {
        await hall.kill();
        await hall.remove();
    }
});

test('those who fill the memory together go before a player who sends a larger city', async () => {
    const hall = await openTownhall();
    const from = (address) => Player.newcomer({ ...hall, address });
    try {
        const player = await from('198.51.100.1');
        const crowd = await Promise.all(times(9, () => from('203.0.113.1')));
        begin(player, 1, randomBytes(5e6), false);
        for (const one of crowd) begin(one, 1, randomBytes(4e6), false);
        await until(() => [player, ...crowd].every(({ line }) => line.bufferedAmount === 0));
        await hall.wish('lack memory 2e7');
        await Promise.any(crowd.map((one) => one.whenGone()));
        assert.ok(player.socket.connected);
    } finally {
        await hall.kill();
        await hall.remove();
    }
});

test('whoever fills the memory alone goes before the players of a mobile network', async () => {
    const gate = new Gate(gateside(), new EventEmitter());
    const gone = [];
    const come = (address, held) => {
        const cut = () => gone.push(address);
        gate.connections.add({ address, held, checkMemory: () => held, cut });
    };
    times(100, () => come('a mobile network', 2e5));
    come('203.0.113.1', 1.2e7);
    gate.memory = 3e7;
    await until(() => gone.length > 0);
    assert.deepEqual(gone, ['203.0.113.1']);
    gate.connections.clear();
    await gate.close();
});

test('a disk that runs short is told, also when the last room went to players', async (context) => {
    const { mock } = context.mock.method(console, 'error', () => {});
    const gate = new Gate(gateside('/proc'), new EventEmitter()); // nothing is free there
    gate.room = 9e8;
    await until(() => gate.room === 0);
    await gate._watchDisk();
    await gate.close();
    assert.equal(mock.callCount(), 1);
});

test('of the last room on the disk each address has a share, and players go on saving', async () => {
    const hall = await openTownhall();
    const from = (address) => Player.newcomer({ ...hall, address });
    const save = (player) => {
        player.say('pushState', saveOf(cityOf({ houses: ['x'.repeat(1e6)] })));
        return Promise.race([player.hear('error'), player.hear('statePushed')]);
    };
    try {
        const player = await from('198.51.100.1');
        const crowd = await Promise.all(times(4, () => from('203.0.113.1')));
        for (const one of [player, ...crowd]) await one.push(cityOf());
        await hall.wish('allow keptAtLast 3e6');
        await hall.wish('lack room 9e8');
        const refused = [];
        for (const one of [...crowd, player]) refused.push((await save(one)).type);
        assert.deepEqual(refused, [undefined, undefined, 'TooMany', 'TooMany', undefined]);
        assert.equal(await refusalOfNewcomer({ ...hall, address: '198.51.100.2' }), 'TooMany');
    } finally {
        await hall.remove();
    }
});

test('a device that another one takes over hears of it, however slow its line is', async () => {
    const phone = await Player.newcomer(townhall);
    await phone.push(cityOf({ houses: [randomBytes(4e6).toString('base64')] }));
    phone.stopReading();
    times(2, () => phone.say('pullState'));
    await until(() => townhall.said.some((line) => line.includes(`${phone.userid} <<< state `)));
    const tablet = await Player.connected(townhall);
    await tablet.ask('login', phone.credentials, 'loggedIn');
    await sleep(600); // The town hall looks around meanwhile.
    phone.line.resume();
    await phone.hear('loggedInOtherDevice');
});

test('the town hall closes within seconds, with all cities saved, though somebody stays and reads nothing', async () => {
    let hall = await openTownhall();
    try {
        const player = await Player.newcomer(hall);
        await player.push(cityOf({ houses: [randomBytes(4e6).toString('base64')] }));
        player.stopReading();
        times(3, () => player.say('pullState'));
        player.say('pushState', saveOf(cityOf({ timestamp: 7 })));
        await until(() => hall.said.some((line) => line.includes('<<< state ')));
        const start = performance.now();
        assert.equal(await hall.close(), 0);
        assert.ok(performance.now() - start < 15_000);
        player.line.terminate();
        hall = await openTownhall({ data: hall.data });
        const back = await Player.connected(hall);
        const { stateSignature } = await back.ask('login', player.credentials, 'loggedIn');
        assert.equal(stateSignature.timestamp, 7);
    } finally {
        await hall.remove();
    }
});

test('the town hall closes within seconds, though a crowd waits for its giant cities to be read', async () => {
    const hall = await openTownhall();
    try {
        const crowd = await Promise.all(times(50, () => Player.newcomer(hall)));
        for (const one of crowd) one.write(wires.cityOfRecords());
        await until(() => hall.said.filter((line) => line.includes('>>> pushState')).length === crowd.length);
        const start = performance.now();
        assert.equal(await hall.close(), 0);
        assert.ok(performance.now() - start < 15_000);
    } finally {
        await hall.remove();
    }
});

test('the town hall closes within seconds, though neighbours have hundreds of giant cities to look at', async () => {
    const folder = mkdtempSync(`${tmpdir()}/records-`);
    const records = new Records(folder);
    const { data } = saveOf(cityOf({ houses: Array(1e6).fill({}) }));
    await records.change(({ putSave }) => putSave('mira', data));
    const hall = new Townhall({ records, tables, neighbours: [], trouble: new Trouble(), log: new Log() });
    await hall.open(0, '127.0.0.1');
    const looks = times(300, () => hall.clerks.findHouses('mira'));
    await Promise.all([
        Promise.race([hall.close(), sleep(15_000).then(() => assert.fail('still open'))]),
        Promise.allSettled(looks),
    ]);
    rmSync(folder, { recursive: true });
});

test('however often somebody asks for a parade, a neighbour plans one at a time', async () => {
    const asked = [];
    const findHouses = (userid) => new Promise((resolve) => asked.push({ userid, resolve }));
    const hall = { clerks: { findHouses }, records: { list: () => [] } };
    const neighbour = new Neighbour(hall, { id: 'otto' });
    const parades = times(300, () => neighbour.leadParade('mira'));
    parades.push(neighbour.leadParade('nora'));
    assert.deepEqual(
        asked.map(({ userid }) => userid),
        ['mira', 'nora'],
    );
    for (const { resolve } of asked) resolve([]);
    await Promise.all(parades);
    neighbour.leadParade('mira');
    assert.equal(asked.length, 3);
});

test('a guest sees the city, though the one who has asked for it first is turned out', async () => {
    const folder = mkdtempSync(`${tmpdir()}/records-`);
    const records = new Records(folder);
    await records.change(({ putSave }) => putSave('mira', saveOf(cityOf()).data));
    const clerks = new Clerks(records, tables.salt);
    const others = times(3, () => clerks.findHouses('mira'));
    const villain = { userid: 'villain' };
    const visits = [villain, { userid: 'guest' }].map((caller) => clerks.show('mira', caller));
    clerks.forget(villain);
    assert.ok((await visits[1]).length > 100);
    await Promise.all([...others, ...visits]);
    await clerks.close();
    await records.close();
    rmSync(folder, { recursive: true });
});

test('whoever asks for much and reads nothing loses the connection', async () => {
    const player = await Player.newcomer(townhall);
    await player.push(cityOf({ houses: [randomBytes(4e6).toString('base64')] }));
    player.stopReading();
    for (let i = 0; i < 100; ++i) player.say('pullState');
    await until(() => townhall.said.some((line) => line.includes(`${player.userid} connection cut`)));
    const sent = townhall.said.filter((line) => line.includes(`${player.userid} <<< state `)).length;
    assert.ok(sent < 12, `${sent} cities wait in memory`);
    player.leave();
});

test('a question that names somebody a thousand times is answered once', () => {
    const asked = [];
    const note = (...key) => void asked.push(key);
    const records = { get: note, list: (...key) => note(...key) ?? [] };
    const userids = Array(200).fill('mira');
    calls.get('getScores').answer({ records }, { userids });
    calls.get('getPlayersStates').answer({ records }, { userids, filter: ['gameController.player'] });
    assert.deepEqual(asked, [
        ['score', 'mira'],
        ['player', 'mira'],
    ]);
});

test('only numbers are numbers: a city that says otherwise makes nothing slow', async () => {
    const player = await Player.newcomer(townhall);
    const { checksum } = await player.push(
        cityOf({ timestamp: 'x'.repeat(2e6), level: { of: 'x'.repeat(1e6) } }),
    );
    const { stateSignature } = await player.ask('login', player.credentials, 'loggedIn');
    assert.deepEqual(stateSignature, { checksum });
});

test("what a clerk still says of an order that is gone is nobody else's trouble", async () => {
    const folder = mkdtempSync(`${tmpdir()}/records-`);
    const records = new Records(folder);
    const clerks = new Clerks(records, tables.salt);
    for (const { clerk } of clerks._desks) clerk.emit('message', { id: 7, answer: {} });
    assert.deepEqual(await clerks.findHouses('nobody'), []);
    await clerks.close();
    await records.close();
    rmSync(folder, { recursive: true });
});

/** Calls carried out without a connection, on a town with these records. */
async function inTown(records, play, neighbours = []) {
    const folder = mkdtempSync(`${tmpdir()}/records-`);
    const kept = new Records(folder);
    const townhall = { neighbours: new Set(neighbours), present: () => undefined, tell() {} };
    const ask = (userid, call, payload) =>
        calls.get(call).answer({ records: kept, userid, townhall }, payload);
    try {
        await kept.change(({ put }) => records.forEach(([value, ...key]) => put(key, value)));
        await play(ask);
    } finally {
        await kept.close();
        rmSync(folder, { recursive: true });
    }
}
const numbered = (count, make) => Array.from({ length: count }, (_, i) => make(i));

test('strangers leave room for the friends, chats and clubs that a player wants', async () => {
    const accounts = ['victim', 'friend', 'stranger'].map((userid) => [{}, 'account', userid]);
    const crowd = numbered(500, (i) => [
        ['unasked', 'friend', 'victim', `stranger ${i}`],
        [{}, 'chatWith', 'victim', `stranger ${i}`],
    ]).flat();
    await inTown([...accounts, ...crowd], async (ask) => {
        await assert.rejects(ask('stranger', 'addFriend', { userid: 'victim' }), { type: 'TooMany' });
        await assert.rejects(ask('stranger', 'openChat', { receiverid: 'victim' }), { type: 'TooMany' });
        await ask('victim', 'addFriend', { userid: 'friend' });
        assert.equal((await ask('friend', 'getFriends', {})).list[0].userid, 'victim');
        await ask('friend', 'openChat', { receiverid: 'victim' });
        assert.equal((await ask('friend', 'getChats', {})).list[0].receiverid, 'victim');

        const club = { name: 'The Snails', description: '', billboard: {} };
        const founded = await Promise.all(numbered(15, () => ask('stranger', 'createClub', club)));
        assert.equal(founded.filter(({ success }) => success).length, 10);
    });
});

test('a stranger invites the neighbours to clubs that only he reads of, and they still come to others', async () => {
    const people = [
        [{ isNeighbour: true }, 'account', 'otto'],
        ...['stranger', 'player'].flatMap((userid) => [
            [{}, 'account', userid],
            [true, 'friend', userid, 'otto'],
            [true, 'friend', 'otto', userid],
        ]),
    ];
    const strangers = numbered(120, (i) => [{ ownerid: 'stranger' }, 'club', `club ${i}`]);
    const play = async (ask) => {
        const clubsOfOtto = async (userid) =>
            (await ask(userid, 'getFriends', {})).list.find((friend) => friend.userid === 'otto').clubs;
        for (const [, , clubid] of strangers) await ask('otto', 'joinClub', { clubid });
        assert.deepEqual(await clubsOfOtto('player'), []);
        const club = { name: 'The Snails', description: '', billboard: {} };
        const { clubid } = await ask('player', 'createClub', club);
        await ask('otto', 'joinClub', { clubid });
        assert.deepEqual(await clubsOfOtto('player'), [clubid]);
    };
    await inTown([...people, ...strangers], play, ['otto']);
});

test('by asking from many places nobody finds out more than a square of the map', async () => {
    const cities = ['a', 'b', 'c'].map((userid) => [{}, 'city', userid]);
    // An older town hall has kept the exact place.
    const older = [{ latitude: 52.51, longitude: 13.42 }, 'interest', 'c'];
    await inTown([...cities, older], async (ask) => {
        await ask('a', 'reportInterest', { latitude: 52.46, longitude: 13.36 });
        await ask('b', 'reportInterest', { latitude: 52.54, longitude: 13.44 });
        const found = new Set();
        for (let place = 51.5; place < 53.5; place += 0.01) {
            const location = { latitude: place, longitude: 13.4 };
            const { list } = await ask('somebody', 'getRndPlayers', { number: 9, location });
            found.add(
                list
                    .map(({ userid }) => userid)
                    .sort()
                    .join(),
            );
        }
        assert.deepEqual([...found], ['', 'a,b,c']);
    });
});

test('nobody stays in a club that ended while they joined it', async () => {
    await inTown([], async (ask) => {
        const club = { name: 'The Snails', description: '', billboard: {} };
        const { clubid } = await ask('owner', 'createClub', club);
        await Promise.allSettled([
            ask('owner', 'leaveClub', { clubid }),
            ask('guest', 'joinClub', { clubid }),
        ]);
        assert.deepEqual((await ask('guest', 'getUserDetails', { userid: 'guest' })).clubs, []);
    });
});

test('nobody can close a mailbox: strangers have a small share of it, and their old notes give way', async () => {
    const note = (originid) => ({ type: 'RequestParade', originid, payload: '[]' });
    const people = ['victim', 'friend', 'stranger', 'other'].map((userid) => [{}, 'account', userid]);
    const friends = ['friend', 'a', 'b', 'c', 'd', 'e'].map((userid) => [true, 'friend', 'victim', userid]);
    const strangers = ['stranger', 'other', ...numbered(100, (i) => `x${i}`)].map((userid) => [
        'unasked',
        ...['friend', 'victim', userid],
    ]);
    const knownBy = [...people, ...friends, ...strangers];
    const full = (originOf) =>
        numbered(100, (i) => [{ since: i, ...note(originOf(i)) }, 'notification', 'victim', `note ${i}`]);
    const post = (ask, userid, payload = '["RequestParade"]') =>
        ask(userid, 'postNotification', { type: 'RequestParade', receiverid: 'victim', payload });

    for (const [name, waiting, sender, comes, gone] of [
        ['a stranger has three', numbered(3, (i) => full(() => 'stranger')[i]), 'stranger', true, ['note 0']],
        ['a friend has more', numbered(3, (i) => full(() => 'friend')[i]), 'friend', true, []],
        ['a friend before strangers', full((i) => (i < 50 ? 'a' : `x${i}`)), 'friend', true, ['note 50']],
        ['a stranger before strangers', full((i) => (i < 50 ? 'a' : `x${i}`)), 'stranger', true, ['note 50']],
        ['a friend before old ones of friends', full((i) => 'abcde'[i % 5]), 'friend', true, ['note 0']],
        ['a stranger not before friends', full((i) => 'abcde'[i % 5]), 'stranger', false, []],
    ]) {
        await inTown([...knownBy, ...waiting], async (ask) => {
            if (comes) await post(ask, sender);
            else await assert.rejects(post(ask, sender), { type: 'TooMany' }, name);
            const left = (await ask('victim', 'getNotifications', {})).list;
            const ids = new Set(left.map(({ id }) => id));
            const lost = waiting.map(([, , , id]) => id).filter((id) => !ids.has(id));
            assert.deepEqual(lost, gone, name);
            assert.equal(left.length, waiting.length - gone.length + Number(comes), name);
        });
    }
    await inTown(people, (ask) => assert.rejects(post(ask, 'stranger'), { type: 'NoFriend' }));
});

test('a call of another form is refused by name, whatever it brings', async () => {
    const payloads = [
        undefined,
        '{',
        'null',
        '[]',
        '"text"',
        '{"__proto__": {"userid": "x"}, "constructor": 1}',
        `${'['.repeat(50000)}${']'.repeat(50000)}`,
    ];
    for (const payload of payloads) {
        const player = await Player.newcomer(townhall);
        for (const [name, call] of calls) {
            const takesNothing = Object.keys(call.takes).length === 0 || name === 'reportInterest';
            if (takesNothing && payload?.startsWith('{"')) continue;
            player.socket.emit(name, payload);
            const refusal = await player.hear('error');
            assert.equal(refusal.call, name, payload);
            assert.match(refusal.type, /^Invalid/, name);
        }
        for (const name of ['error', 'toString', '__proto__', 'openVault']) {
            player.say(name);
            assert.equal((await player.hear('error')).type, 'UnknownCall', name);
        }
        player.leave();
    }
});
