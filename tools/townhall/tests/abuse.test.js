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

test('strangers leave room for the friends and notes that a player wants', async () => {
    const victim = await Player.newcomer(townhall);
    const friend = await Player.newcomer(townhall);
    const senders = await Promise.all(Array.from({ length: 6 }, () => Player.newcomer(townhall)));
    const note = { type: 'AddedAsResident', receiverid: victim.userid, payload: '{}' };
    const waiting = async () => (await victim.ask('getNotifications', {}, 'notifications')).list.length;
    for (const [sender, kept] of senders.map((sender, i) => [sender, Math.min(20 * (i + 1), 100)])) {
        for (let i = 0; i < 21; ++i) sender.say('postNotification', note);
        assert.equal((await sender.hear('error')).type, 'TooMany');
        assert.equal(await waiting(), kept);
    }
    const request = { ...note, type: 'RequestParade', receiverid: friend.userid };
    assert.equal((await senders[0].ask('postNotification', request, 'error')).type, 'NoFriend');

    const folder = mkdtempSync(`${tmpdir()}/records-`);
    const records = new Records(folder);
    await records.change(({ put }) => {
        for (const userid of ['victim', 'friend', 'stranger']) put(['account', userid], {});
        for (let i = 0; i < 500; ++i) put(['friend', 'victim', `stranger ${i}`], true);
    });
    const add = (userid, other) => {
        const context = { records, userid, townhall: { neighbours: new Set() } };
        return calls.get('addFriend').answer(context, { userid: other });
    };
    await assert.rejects(add('stranger', 'victim'), { type: 'TooMany' });
    await add('victim', 'friend');
    assert.ok(records.get('friend', 'friend', 'victim'));
    await records.close();
    rmSync(folder, { recursive: true });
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
