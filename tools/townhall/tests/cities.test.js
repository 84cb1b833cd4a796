import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { after, before, test } from 'node:test';
import { setTimeout as sleep } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';

import { Records } from '../Records.js';
import { Player, checksumOf, cityOf, openTownhall, saveOf } from './support/townhall.js';
import { packed, packedSave } from './support/villains.js';

let townhall;
before(async () => (townhall = await openTownhall()));
after(() => townhall.remove());

const readCity = ({ data }) => JSON.parse(Buffer.from(data, 'base64'));

test('a city comes back as it was sent, and its signature repeats what it says', async () => {
    const player = await Player.newcomer(townhall);
    assert.equal(player.loggedIn.stateSignature, undefined);
    assert.equal((await player.ask('pullState', {}, 'error')).type, 'NoState');
    assert.equal((await player.ask('getFriendState', { userid: player.userid }, 'error')).type, 'NoState');

    const sent = await player.push(cityOf({ timestamp: 1234.5, level: 7 }));
    const kept = await player.ask('pullState', {}, 'state');
    assert.deepEqual({ data: kept.data, checksum: kept.checksum }, sent);

    const { stateSignature } = await player.ask('login', player.credentials, 'loggedIn');
    assert.deepEqual(stateSignature, { timestamp: 1234.5, level: 7, checksum: sent.checksum });
    await townhall.wish(`newer ${player.userid} 60`);
    const later = await player.ask('login', player.credentials, 'loggedIn');
    assert.equal(later.stateSignature.timestamp, 1294.5);
});

test('whoever opens the game on another device finds all that the first one has sent', async () => {
    const phone = await Player.newcomer(townhall);
    const { credentials } = phone;
    const cities = [1, 2, 3].map((timestamp) =>
        Buffer.from(JSON.stringify(cityOf({ timestamp, name: 'x'.repeat(1e5) }))).toString('base64'),
    );
    for (const data of cities) phone.say('pushState', { data, checksum: checksumOf(data) });
    await phone.leave();
    const tablet = await Player.connected(townhall);
    const { stateSignature } = await tablet.ask('login', credentials, 'loggedIn');
    assert.equal(stateSignature?.timestamp, 3);
});

test('what a device has sent at once counts, though another one logs in before all is read', async () => {
    const phone = await Player.newcomer(townhall);
    const tablet = await Player.connected(townhall);
    const questions = Array(200).fill(packed('42["getCurrentTime","{}"]'));
    phone.write(Buffer.concat([...questions, packedSave(cityOf({ timestamp: 7 }))]));
    await phone.hear('currentTime'); // packed messages are read one after the other
    const { stateSignature } = await tablet.ask('login', phone.credentials, 'loggedIn');
    assert.equal(stateSignature?.timestamp, 7);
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

test('others see the city, its mayor and the records of exactly the players they name', async () => {
    const host = await Player.newcomer(townhall);
    const guest = await Player.newcomer(townhall);
    const city = cityOf({ name: 'Otto', houses: [{ id: 'library_1' }] });
    const purse = { coins: 5, receivedPurchases: ['paid'], imageUrl: 'x'.repeat(5000) };
    const facebook = { uname: 'Otto B.', image: 'https://faces/otto.png' };
    const seen = { name: 'Otto', level: 3, socialInfo: { fb: facebook } };
    Object.assign(city.gameController.player, purse, {
        socialInfo: { fb: { uid: '4711', ...facebook } },
        friendManager: { friends: { mira: { name: 'Mira', coins: 7 }, broken: 1 } },
    });
    await host.push(city);
    const visit = readCity(await guest.ask('getFriendState', { userid: host.userid }, 'friendState'));
    assert.deepEqual(visit.gameController.mapobjects, city.gameController.mapobjects);
    assert.deepEqual(visit.gameController.player, {
        ...seen,
        friendManager: { friends: { mira: { name: 'Mira', socialInfo: {} } } },
    });

    const userids = [host.userid, guest.userid, 'nobody'];
    const states = await guest.ask(
        'getPlayersStates',
        { userids, filter: ['gameController.player'] },
        'playersStates',
    );
    assert.deepEqual(Object.keys(states).sort(), [...userids].sort());
    assert.deepEqual(readCity(states[host.userid]).gameController.player, seen);
    assert.deepEqual(readCity(states.nobody), { gameController: { player: { socialInfo: {} } } });
});

test('a change that is refused has changed nothing, and the next ones go on', async () => {
    const folder = mkdtempSync(`${tmpdir()}/records-`);
    const records = new Records(folder);
    const refused = records.change(({ put, putSave }) => {
        put(['a'], 1);
        putSave('mira', 'half a city');
        throw new Error('no');
    });
    const next = records.change(({ put }) => put(['b'], records.get('a') ?? 'fresh'));
    await assert.rejects(refused, /no/);
    await next;
    assert.deepEqual(
        [records.get('a'), records.save('mira'), records.get('b')],
        [undefined, undefined, 'fresh'],
    );
    await records.close();
    rmSync(folder, { recursive: true });
});

test('a change costs what it adds, and nothing else', async () => {
    const folder = mkdtempSync(`${tmpdir()}/records-`);
    const records = new Records(folder);
    const paid = [];
    const own = records.changedFor((bytes) => {
        if (bytes > 1000) throw new Error('too much');
        paid.push(bytes);
    });
    const write = (value) => own.change(({ put }) => put(['a'], value));
    await write('x'.repeat(100));
    await write('y'.repeat(100));
    await write('');
    await write('x'.repeat(100));
    await assert.rejects(write('x'.repeat(2000)), /too much/);
    assert.deepEqual(paid, [302, 100]);
    assert.equal(records.get('a').length, 100);
    await records.close();
    rmSync(folder, { recursive: true });
});

test('on a full disk cities are refused, and all else goes on, also after a restart', async () => {
    let hall = await openTownhall({ largestFile: 12_000 });
    try {
        const player = await Player.newcomer(hall);
        const other = await Player.newcomer(hall);
        let kept;
        const filling = (async () => {
            for (let size = 1e6; size < 6e6; size += 1e6) {
                other.push(cityOf({ name: 'x'.repeat(1e6) })).catch(() => {});
                kept = await player.push(cityOf({ name: 'x'.repeat(size) }));
            }
        })();
        const refusal = await Promise.race([player.hear('error'), filling]);
        assert.deepEqual([refusal?.type, refusal?.call], ['ServerFault', 'pushState']);
        const { data, checksum } = await player.ask('pullState', {}, 'state');
        assert.deepEqual({ data, checksum }, kept);

        await hall.close();
        hall = await openTownhall({ data: hall.data, largestFile: 8 });
        const back = await Player.connected(hall);
        await back.ask('login', player.credentials, 'loggedIn');
        assert.equal((await back.ask('pullState', {}, 'state')).checksum, checksum);
    } finally {
        await hall.remove();
    }
});

test('twenty players behind one address save large cities, each over a line that breaks twice before', async () => {
    const save = saveOf(cityOf({ houses: [randomBytes(1.6e6).toString('base64')] }));
    const { hostname, port } = new URL(townhall.url);
    let left = 0;
    // Carries half a city, and breaks, as often as there is something left to break.
    const relay = createServer((near) => {
        const far = connect(port, hostname);
        const half = left-- > 0 ? save.data.length / 2 : Infinity;
        near.on('data', () => near.bytesRead > half && near.destroy());
        for (const [one, other] of [
            [near, far],
            [far, near],
        ]) {
            one.pipe(other);
            one.on('error', () => {}).on('close', () => other.destroy());
        }
    }).listen(0, '127.0.0.1');
    await once(relay, 'listening');
    const way = { url: `ws://127.0.0.1:${relay.address().port}`, address: '203.0.113.9' };
    const playAndSave = async () => {
        const { credentials } = await Player.newcomer({ ...townhall, address: way.address });
        for (;;) {
            try {
                const player = await Player.connected(way);
                await player.ask('login', credentials, 'loggedIn');
                await player.ask('pushState', save, 'statePushed');
                return player.leave();
            } catch (error) {
                assert.match(error.message, /gone/);
            }
        }
    };
    left = 40;
    await Promise.all(Array.from({ length: 20 }, playAndSave));
    relay.close();
    assert.ok(left <= 0);
    assert.ok(!townhall.said.some((line) => line.includes('connection cut')));
});

test('a copy made while players save is a whole town hall', async () => {
    const player = await Player.newcomer(townhall);
    const cities = [1, 2, 3, 4, 5, 6].map((timestamp) => cityOf({ timestamp, name: 'x'.repeat(2e6) }));
    const program = fileURLToPath(new URL('../copy.js', import.meta.url));
    const data = `${townhall.data}/copy`;
    await player.push(cities[0]);
    const saving = Promise.all(cities.slice(1).map((city) => player.push(city)));
    const copyFrom = async (folder) =>
        (await once(spawn(process.execPath, [program, folder, data]), 'exit'))[0];
    assert.equal(await copyFrom(`${townhall.data}/mistyped`), 1);
    assert.ok(!existsSync(`${townhall.data}/mistyped`));
    assert.equal(await copyFrom(townhall.data), 0);
    await saving;

    const copy = await openTownhall({ data });
    try {
        const back = await Player.connected(copy);
        const { stateSignature } = await back.ask('login', player.credentials, 'loggedIn');
        const kept = await back.ask('pullState', {}, 'state');
        assert.equal(checksumOf(kept.data), stateSignature.checksum);
    } finally {
        await copy.remove();
    }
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
