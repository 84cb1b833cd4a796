import assert from 'node:assert/strict';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { after, before, test } from 'node:test';

import { Records } from '../Records.js';
import { calls } from '../calls/calls.js';
import { Player, cityOf, openTownhall, until } from './support/townhall.js';

let townhall;
before(async () => (townhall = await openTownhall()));
after(() => townhall.remove());

test('whoever sends too much loses the connection, and the others notice nothing', async () => {
    const neighbour = await Player.newcomer(townhall);
    for (const [name, send] of [
        ['a flood of calls', (player) => Array.from({ length: 3000 }, () => player.say('getCurrentTime'))],
        [
            'a flood of large ones',
            (player) => Array.from({ length: 6 }, () => player.say('x', 'x'.repeat(9e6))),
        ],
        ['a giant message', (player) => player.say('pushState', { data: 'x'.repeat(12e6), checksum: '0' })],
        ['no message of this protocol', (player) => player.socket.io.engine.write('9nonsense')],
    ]) {
        const player = await Player.newcomer(townhall);
        send(player);
        await player.whenGone();
        assert.ok((await neighbour.ask('getCurrentTime', {}, 'currentTime')).date_ts > 0, name);
    }
});

test('whoever asks for much and reads nothing loses the connection', async () => {
    const player = await Player.newcomer(townhall);
    await player.push(cityOf({ houses: ['x'.repeat(3e6)] }));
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
    const { checksum } = await player.push(cityOf({ timestamp: 'x'.repeat(2e6), level: { of: 'x'.repeat(1e6) } }));
    const { stateSignature } = await player.ask('login', player.credentials, 'loggedIn');
    assert.deepEqual(stateSignature, { checksum });
});

/** Calls carried out without a connection, on a town with these records. */
async function inTown(records, play) {
    const folder = mkdtempSync(`${tmpdir()}/records-`);
    const kept = new Records(folder);
    const townhall = { neighbours: new Set(), present: () => undefined, tell() {} };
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
        await ask('victim', 'openChat', { receiverid: 'friend' });
        assert.equal((await ask('friend', 'getChats', {})).list[0].receiverid, 'victim');

        const club = { name: 'The Snails', description: '', billboard: {} };
        const founded = await Promise.all(numbered(15, () => ask('stranger', 'createClub', club)));
        assert.equal(founded.filter(({ success }) => success).length, 10);
    });
});

test('nobody stays in a club that ended while they joined it', async () => {
    await inTown([], async (ask) => {
        const club = { name: 'The Snails', description: '', billboard: {} };
        const { clubid } = await ask('owner', 'createClub', club);
        await Promise.allSettled([ask('owner', 'leaveClub', { clubid }), ask('guest', 'joinClub', { clubid })]);
        assert.deepEqual((await ask('guest', 'getUserDetails', { userid: 'guest' })).clubs, []);
    });
});

test('nobody can close a mailbox: strangers have a small share of it, and their old notes give way', async () => {
    const note = (originid) => ({ type: 'RequestParade', originid, payload: '[]' });
    const people = ['victim', 'friend', 'stranger', 'other'].map((userid) => [{}, 'account', userid]);
    const friends = ['friend', 'a', 'b', 'c', 'd', 'e'].map((userid) => [true, 'friend', 'victim', userid]);
    const knownBy = [...people, ...friends, ...['stranger', 'other'].map((id) => ['unasked', 'friend', 'victim', id])];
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
