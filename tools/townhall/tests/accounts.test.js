import assert from 'node:assert/strict';
import { readFileSync, readdirSync } from 'node:fs';
import { after, before, test } from 'node:test';

import { Player, checksumOf, cityOf, openTownhall, saveOf, tables } from './support/townhall.js';

let townhall;
before(async () => (townhall = await openTownhall()));
after(() => townhall.remove());

test('only the secret opens an account, and nobody can read it on the disk', async () => {
    const { credentials } = await Player.newcomer(townhall);
    const stranger = await Player.connected(townhall);
    for (const [payload, type] of [
        [{ ...credentials, secret: 'a guess' }, 'InvalidCreds'],
        [{ ...credentials, userid: 'nobody' }, 'InvalidCreds'],
        [{ userid: credentials.userid }, 'InvalidLoginData'],
        [{ ...credentials, secret: '' }, 'InvalidLoginData'],
    ]) {
        assert.equal((await stranger.ask('login', payload, 'error')).type, type, JSON.stringify(payload));
    }
    assert.equal((await stranger.ask('pullState', {}, 'error')).type, 'NotLoggedIn');
    assert.equal((await stranger.ask('login', credentials, 'loggedIn')).userData.userid, credentials.userid);

    for (const file of readdirSync(townhall.data).filter((name) => !['control', 'open'].includes(name))) {
        assert.ok(!readFileSync(`${townhall.data}/${file}`).includes(credentials.secret), file);
    }
    assert.ok(!townhall.said.some((line) => line.includes(credentials.secret)), 'nor is it told');
});

test('the configuration comes once, whole, and again when it differs', async () => {
    const player = await Player.newcomer(townhall);
    const { data, checksum } = player.loggedIn.config;
    assert.equal(checksum, checksumOf(data));
    assert.deepEqual(JSON.parse(Buffer.from(data, 'base64')), tables.configuration);
    assert.ok(tables.configuration.buildings.every(({ build_time }) => build_time > 0));

    const again = await player.ask('login', { ...player.credentials, configChecksum: checksum }, 'loggedIn');
    assert.equal(again.config, undefined);
    const older = await player.ask('login', { ...player.credentials, configChecksum: 'older' }, 'loggedIn');
    assert.equal(older.config.checksum, checksum);

    // To pack it takes long, so it is done for nobody again and again.
    const { _socket: wire } = player.line;
    const before = wire.bytesRead;
    const login = () => player.ask('login', player.credentials, 'loggedIn');
    for (let i = 0; i < 20; ++i) assert.equal((await login()).config.checksum, checksum);
    const packed = wire.bytesRead - before;
    assert.ok(packed > 8 * data.length, `${packed} bytes`);
});

test('a second device logs the first one out, whose city then changes nothing', async () => {
    const first = await Player.newcomer(townhall);
    const second = await Player.connected(townhall);
    await second.ask('login', first.credentials, 'loggedIn');
    await first.hear('loggedInOtherDevice');
    first.say('pushState', { data: 'e30=', checksum: checksumOf('e30=') });
    assert.equal((await first.hear('error')).type, 'NotLoggedIn');
    await first.ask('logout', {}, 'loggedOut');
    await second.push(cityOf());
});

test('whatever a device still sends while another one logs in, the city of the new one stays', async () => {
    const phone = await Player.newcomer(townhall);
    const large = (timestamp) => saveOf(cityOf({ timestamp, houses: Array(3e5).fill({}) }));
    const cities = [1, 2, 3, 4].map(large);
    const tablet = await Player.connected(townhall);
    for (const city of cities.slice(0, 2)) phone.say('pushState', city);
    await phone.hear('statePushed');
    const login = tablet.ask('login', phone.credentials, 'loggedIn');
    for (const city of cities.slice(2)) phone.say('pushState', city);
    const { stateSignature } = await login;
    assert.ok(stateSignature.timestamp >= 2);
    const own = await tablet.push(cityOf({ timestamp: 9 }));
    await phone.hear('loggedInOtherDevice');
    await phone.ask('logout', {}, 'loggedOut'); // all that it has sent is dealt with
    assert.equal((await tablet.ask('pullState', {}, 'state')).checksum, own.checksum);
});

test('two devices that change places do not wait for each other for ever', async () => {
    const players = await Promise.all([1, 2].map(() => Player.newcomer(townhall)));
    const [one, other] = players.map(({ credentials }) => credentials);
    // Each is still busy when the other one comes.
    for (const player of players) player.say('pushState', saveOf(cityOf({ houses: Array(3e5).fill({}) })));
    const logins = [other, one].map((theirs, i) => players[i].ask('login', theirs, 'loggedIn'));
    const userids = (await Promise.all(logins)).map(({ userData }) => userData.userid);
    assert.deepEqual(userids, [other.userid, one.userid]);
    for (const player of players) await player.push(cityOf());
});

test('a social network leads to the account that it belongs to, if the town hall may trust it', async () => {
    const trusting = await openTownhall({ options: ['--trusting'] });
    try {
        const me = { type: 'fb', uid: '77', uname: 'Mira' };
        const phone = await Player.newcomer(trusting);
        assert.deepEqual(await phone.ask('connectSocnet', me, 'connectedSocnet'), { force: false });
        await phone.push(cityOf({ timestamp: 5000, level: 9 }));

        const tablet = await Player.newcomer(trusting);
        const { credentials, stateSignature } = await tablet.ask('connectSocnet', me, 'reloginSocnet');
        assert.equal(credentials.userid, phone.userid);
        assert.deepEqual([stateSignature.timestamp, stateSignature.level], [5000, 9]);
        await tablet.ask('login', credentials, 'loggedIn');
        await phone.hear('loggedInOtherDevice');
        await phone.ask('login', phone.credentials, 'loggedIn'); // its own secret still holds

        const third = await Player.newcomer(trusting);
        assert.deepEqual(await third.ask('connectSocnet', { ...me, force: true }, 'connectedSocnet'), {
            force: true,
        });

        const shared = await Player.newcomer(trusting);
        const [anna, ben] = ['anna', 'ben'].map((uid) => ({ type: 'fb', uid, uname: uid }));
        await shared.ask('connectSocnet', anna, 'connectedSocnet');
        await shared.ask('connectSocnet', ben, 'connectedSocnet');
        const annasPhone = await Player.newcomer(trusting);
        await annasPhone.ask('connectSocnet', anna, 'connectedSocnet'); // and is not led to Ben's account
    } finally {
        await trusting.remove();
    }

    // Else whoever comes first could say any name, and its owner would be refused.
    const me = { type: 'fb', uid: '78', uname: 'Mira' };
    const liar = await Player.newcomer(townhall);
    const owner = await Player.newcomer(townhall);
    for (const player of [liar, owner]) {
        for (const force of [false, true]) {
            assert.deepEqual(await player.ask('connectSocnet', { ...me, force }, 'connectedSocnet'), {
                force,
            });
        }
    }
    const friend = await Player.newcomer(townhall);
    await friend.ask('reportSocFriends', { type: 'fb', uids: [me.uid] }, 'socFriendsReported');
    await friend.ask('addFriend', { userid: liar.userid }, 'friendAdded');
    await liar.ask('addFriend', { userid: friend.userid }, 'friendAdded');
    const { list } = await friend.ask('getFriends', {}, 'friends');
    assert.deepEqual(
        list.filter(({ userid }) => [liar.userid, owner.userid].includes(userid)),
        [{ userid: liar.userid, clubs: [] }],
        'an unproved name leads to nobody and is shown to nobody',
    );
});
