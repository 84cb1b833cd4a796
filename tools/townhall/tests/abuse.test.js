import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { calls } from '../calls/calls.js';
import { Player, openTownhall } from './support/townhall.js';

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
