import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { setTimeout as sleep } from 'node:timers/promises';

import { Player, checksumOf, cityOf, openTownhall } from './support/townhall.js';

let townhall;
before(async () => (townhall = await openTownhall()));
after(() => townhall.remove());

const readCity = ({ data }) => JSON.parse(Buffer.from(data, 'base64'));

test('a city comes back as it was sent, and its signature repeats what it says', async () => {
    const player = await Player.newcomer(townhall);
    assert.equal(player.loggedIn.stateSignature, undefined);
    assert.equal((await player.ask('pullState', {}, 'error')).type, 'NoState');

    const sent = await player.push(cityOf({ timestamp: 1234.5, level: 7 }));
    const kept = await player.ask('pullState', {}, 'state');
    assert.deepEqual({ data: kept.data, checksum: kept.checksum }, sent);

    const { stateSignature } = await player.ask('login', player.credentials, 'loggedIn');
    assert.deepEqual(stateSignature, { timestamp: 1234.5, level: 7, checksum: sent.checksum });
    await townhall.wish(`newer ${player.userid} 60`);
    const later = await player.ask('login', player.credentials, 'loggedIn');
    assert.equal(later.stateSignature.timestamp, 1294.5);
});

test('a damaged city never takes the place of a good one', async () => {
    const player = await Player.newcomer(townhall);
    const good = await player.push(cityOf());
    const encode = (value) => Buffer.from(JSON.stringify(value)).toString('base64');
    for (const [data, checksum] of [
        [good.data.slice(0, -8), good.checksum],
        ...['no base64 at all!', encode(null), encode({}), encode({ gameController: { player: [] } })].map(
            (data) => [data, checksumOf(data)],
        ),
    ]) {
        assert.equal((await player.ask('pushState', { data, checksum }, 'error')).type, 'InvalidState', data);
    }
    assert.equal((await player.ask('pullState', {}, 'state')).data, good.data);
});

test('friends see the city and the records of exactly the players they name', async () => {
    const host = await Player.newcomer(townhall);
    const guest = await Player.newcomer(townhall);
    const sent = await host.push(cityOf({ name: 'Otto' }));
    const visit = await guest.ask('getFriendState', { userid: host.userid }, 'friendState');
    assert.deepEqual(visit, { userid: host.userid, data: sent.data });

    const userids = [host.userid, guest.userid, 'nobody'];
    const states = await guest.ask(
        'getPlayersStates',
        { userids, filter: ['gameController.player'] },
        'playersStates',
    );
    assert.deepEqual(Object.keys(states).sort(), [...userids].sort());
    assert.equal(readCity(states[host.userid]).gameController.player.name, 'Otto');
    assert.deepEqual(readCity(states.nobody), { gameController: { player: {} } });
});

test('a kill in the middle of writing leaves the last city that was confirmed, or a newer one', async () => {
    let hall = await openTownhall();
    const { credentials } = await Player.newcomer(hall);
    const filling = 'x'.repeat(2e6);
    try {
        for (const pause of [0, 15, 60]) {
            const player = await Player.connected(hall);
            await player.ask('login', credentials, 'loggedIn');
            let sent = 0;
            let confirmed = 0;
            const pushNext = async () => {
                sent += 1;
                await player.push(cityOf({ timestamp: sent, name: filling }));
                confirmed = sent;
            };
            await pushNext();
            const pushing = (async () => {
                while (true) await pushNext();
            })();
            await sleep(100 + pause);
            await Promise.all([hall.kill(), assert.rejects(pushing, /gone/)]);

            hall = await openTownhall({ data: hall.data });
            const again = await Player.connected(hall);
            await again.ask('login', credentials, 'loggedIn');
            const kept = await again.ask('pullState', {}, 'state');
            assert.equal(kept.checksum, checksumOf(kept.data));
            const { timestamp } = readCity(kept);
            assert.ok(timestamp >= confirmed && timestamp <= sent, `${confirmed} <= ${timestamp} <= ${sent}`);
        }
    } finally {
        await hall.remove();
    }
});
