import assert from 'node:assert/strict';
import { readFileSync, readdirSync } from 'node:fs';
import { after, before, test } from 'node:test';

import { Records } from '../Records.js';
import { Player, cityOf, openTownhall, until } from './support/townhall.js';

let townhall;
before(async () => (townhall = await openTownhall({ options: ['--trusting'] })));
after(() => townhall.remove());

const folder = new URL('../neighbours/', import.meta.url);
const saysThanks = new Set(
    readdirSync(folder).flatMap((file) => JSON.parse(readFileSync(new URL(file, folder))).thanksForParade),
);

const friendIds = async (player) =>
    (await player.ask('getFriends', {}, 'friends')).list.map(({ userid }) => userid);

test('two players become friends and talk, also while one is away', async () => {
    const mira = await Player.newcomer(townhall);
    const otto = await Player.newcomer(townhall);
    await mira.ask('addFriend', { userid: otto.userid }, 'friendAdded');
    assert.ok((await friendIds(otto)).includes(mira.userid));

    const { chatid, messages } = await mira.ask('openChat', { receiverid: otto.userid }, 'openedChat');
    assert.deepEqual(messages, []);
    const invitation = { clubid: '1', clubName: 'Snails' };
    await mira.ask('sendChatMessage', { chatid, message: 'Hello 🐌', data: invitation }, 'sentChatMessage');
    const { date_ts, ...hello } = await otto.hear('chatMessage');
    assert.deepEqual(hello, { chatid, message: 'Hello 🐌', data: invitation });

    for (const message of [' \n', '\u202e\u2066', '\u200b'.repeat(60) + 'hidden']) {
        const refusal = await mira.ask('sendChatMessage', { chatid, message }, 'error');
        assert.equal(refusal.type, 'InvalidData', 'a page of nothing would look like the end of the chat');
    }

    otto.leave();
    for (const message of ['2', '3', '4'])
        await mira.ask('sendChatMessage', { chatid, message }, 'sentChatMessage');
    const back = await Player.connected(townhall);
    await back.ask('login', otto.credentials, 'loggedIn');
    const unread = async () => (await back.ask('getChats', {}, 'chats')).list;
    assert.deepEqual(await unread(), [{ chatid, receiverid: mira.userid, unread_count_messages: 4 }]);
    assert.equal((await back.ask('openChat', { receiverid: mira.userid }, 'openedChat')).chatid, chatid);
    assert.deepEqual(await unread(), [{ chatid, receiverid: mira.userid }]);

    // Turning pages by the oldest time seen brings every message once, the newest first.
    const seen = [];
    for (let before = 1e12; ; before = seen.at(-1).date_ts) {
        const wish = { chatid, messages_count: 3, messages_before_ts: before };
        const page = (await back.ask('getChatMessages', wish, 'chatMessages')).messages;
        if (page.length === 0) break;
        seen.push(...page);
    }
    assert.deepEqual(
        seen.map(({ message }) => message),
        ['4', '3', '2', 'Hello 🐌'],
    );
    assert.ok(seen.every(({ senderid }) => senderid === mira.userid));
    assert.equal(seen.at(-1).date_ts, date_ts, 'what a page brings once more is known by its time');

    const eve = await Player.newcomer(townhall);
    for (const [call, payload] of [
        ['sendChatMessage', { chatid, message: 'me too' }],
        ['getChatMessages', { chatid, messages_count: 3, messages_before_ts: 1e12 }],
    ]) {
        assert.equal((await eve.ask(call, payload, 'error')).type, 'NoChat', call);
    }
});

test('players find each other by chance, by wishes and through their networks', async () => {
    const nora = await Player.newcomer(townhall);
    const pablo = await Player.newcomer(townhall);
    await nora.push(cityOf());
    nora.say('reportInterest', { gender: 'their' });
    nora.say('reportInterest', { latitude: 52.5, longitude: 13.4 });
    await nora.ask('connectSocnet', { type: 'gp', uid: 'nora', uname: 'Nora' }, 'connectedSocnet');

    const berlin = { latitude: 52.4, longitude: 13.5 };
    const isMet = async (wishes) => {
        const { list } = await pablo.ask(
            'getRndPlayers',
            { number: 100, type: 'fb', ...wishes },
            'rndPlayers',
        );
        return list.some(({ userid }) => userid === nora.userid);
    };
    for (const [wishes, met] of [
        [{}, true],
        [{ genders: ['female', 'their'], location: berlin }, true],
        [{ genders: ['female'] }, false],
        [{ location: { ...berlin, latitude: 48 } }, false],
    ]) {
        assert.equal(await isMet(wishes), met, JSON.stringify(wishes));
    }
    nora.say('reportInterest', { longitude: 179.9 });
    await nora.ask('getCurrentTime', {}, 'currentTime');
    assert.ok(await isMet({ location: { ...berlin, longitude: -179.9 } }), 'across the date line');

    await pablo.ask('reportSocFriends', { type: 'gp', uids: ['nora', 'unknown'] }, 'socFriendsReported');
    const asListed = async () => {
        const { list } = await pablo.ask('getFriends', {}, 'friends');
        return list.find(({ userid }) => userid === nora.userid);
    };
    const unasked = { userid: nora.userid, clubs: [] };
    assert.deepEqual(await asListed(), unasked, 'only friends of her own choice see who she is elsewhere');
    await nora.ask('addFriend', { userid: pablo.userid }, 'friendAdded');
    assert.deepEqual(await asListed(), { ...unasked, gp: { uid: 'nora', uname: 'Nora' } });
    assert.equal(await isMet({}), false, 'a friend is no stranger');
    await nora.ask('removeFriend', { userid: pablo.userid }, 'friendRemoved');
    assert.ok(!(await friendIds(pablo)).includes(nora.userid));
});

test("a friend's phone shows who has sent a push, and no stranger's message", async () => {
    const mira = await Player.newcomer(townhall);
    const otto = await Player.newcomer(townhall);
    await mira.push(cityOf({ name: 'Mira' }));
    otto.say('registerRemoteNotification', {
        deviceid: 'a phone',
        platform: '\nios\u009b',
        token: 'very secret',
    });
    await otto.ask('getFriends', {}, 'friends');
    mira.say('sendPushv1', { receiverid: otto.userid, type: 3 });
    await mira.ask('addFriend', { userid: otto.userid }, 'friendAdded');
    mira.say('sendPushv1', { receiverid: otto.userid, type: 3 });
    await mira.ask('getFriends', {}, 'friends');
    const pushed = () => townhall.said.filter((line) => line.includes('push on'));
    await until(() => pushed().length > 0);
    assert.equal(pushed().length, 1);
    assert.match(pushed()[0], new RegExp(`${otto.userid} push on ios: Mira invites you to a club$`));
    assert.ok(!townhall.said.some((line) => line.includes('very secret') || /\p{C}/u.test(line)));
});

test('a club has members, a billboard that only its owner changes, and a chat of its own', async () => {
    const owner = await Player.newcomer(townhall);
    const member = await Player.newcomer(townhall);
    const billboard = { text: 'SNAILS!', styleIndex: 2, fontIndex: 3 };
    const founding = { name: 'The Snails', description: 'We arrive when we arrive.', billboard };
    // As the game counts: in bytes, without spaces.
    for (const [name, success] of [
        ['a b c', false],
        ['Åsö', true],
        ['東京都', true],
        ['a\u3000', true],
    ]) {
        assert.equal(
            (await owner.ask('createClub', { ...founding, name }, 'clubCreated')).success,
            success,
            name,
        );
    }
    const { clubid } = await owner.ask('createClub', founding, 'clubCreated');

    assert.equal((await member.ask('joinGroupChat', { clubid }, 'error')).type, 'NoMember');
    await member.ask('joinClub', { clubid }, 'clubJoined');
    assert.equal(
        (await member.ask('setClubData', { clubid, data: { description: '' } }, 'error')).type,
        'NotYours',
    );
    await owner.ask('setClubData', { clubid, data: { description: 'We have arrived.' } }, 'clubDataSet');
    const { data } = await member.ask('getClubsData', { clubids: [clubid, 'no club'] }, 'clubsData');
    const expected = {
        ...founding,
        clubid,
        ownerid: owner.userid,
        description: 'We have arrived.',
        members_amount: 2,
    };
    assert.deepEqual(data, { [clubid]: expected });

    const { chatid } = await owner.ask('joinGroupChat', { clubid }, 'groupChatJoined');
    await member.ask('joinGroupChat', { clubid }, 'groupChatJoined');
    member.say('postGroupChat', { chatid, message: 'Slowly now' });
    const heard = await owner.hear('groupChatMessage');
    assert.deepEqual([heard.message, heard.userid], ['Slowly now', member.userid]);
    const wish = { chatid, messages_before_ts: heard.date_ts + 1, messages_count: 15 };
    assert.deepEqual((await owner.ask('getGroupChatHistory', wish, 'groupChatHistory')).messages, [heard]);
    assert.ok(!member.has('groupChatMessage'), "the sender's game shows it by itself");

    await owner.ask('leaveClub', { clubid }, 'clubLeft');
    assert.deepEqual(await member.hear('clubLeft'), { clubid });
    const { clubs } = await member.ask('getUserDetails', { userid: member.userid }, 'userDetails');
    assert.deepEqual(clubs, [], 'without its owner the club has ended');
    await townhall.close();
    const records = new Records(townhall.data);
    assert.deepEqual(records.list('message', clubid), [], 'and what was said there has gone with it');
    await records.close();
    townhall = await openTownhall({ data: townhall.data, options: ['--trusting'] });
});

test('a note waits until its receiver, and nobody else, has dismissed it', async () => {
    const guest = await Player.newcomer(townhall);
    const host = await Player.newcomer(townhall);
    const payload = JSON.stringify([{ fun: 30, cellpos: [12, 40] }]);
    const note = { type: 'LaunchedFriendParade', receiverid: host.userid, payload };
    await guest.ask('postNotification', note, 'notificationPosted');
    for (const wrong of [{ payload: '{' }, { type: 'FreeGems' }]) {
        assert.equal(
            (await guest.ask('postNotification', { ...note, ...wrong }, 'error')).type,
            'InvalidData',
        );
    }
    const waiting = async () => (await host.ask('getNotifications', {}, 'notifications')).list;
    const [{ id, ...told }, ...others] = await waiting();
    assert.deepEqual(others, []);
    assert.deepEqual(told, { type: note.type, originid: guest.userid, payload });

    await guest.ask('dismissNotifications', { ids: [id] }, 'notificationsDismissed');
    assert.equal((await waiting()).length, 1);
    await host.ask('dismissNotifications', { ids: [id] }, 'notificationsDismissed');
    assert.deepEqual(await waiting(), []);

    const request = { ...note, type: 'RequestParade' };
    assert.equal((await guest.ask('postNotification', request, 'error')).type, 'NoFriend');
    await guest.ask('addFriend', { userid: host.userid }, 'friendAdded');
    await guest.ask('postNotification', request, 'notificationPosted');
    await guest.ask('removeFriend', { userid: host.userid }, 'friendRemoved');
    assert.deepEqual(await waiting(), [], 'the game would never answer a former friend');
    await guest.ask('addFriend', { userid: host.userid }, 'friendAdded');
    assert.deepEqual(await waiting(), [], 'so the note is gone');
});

test('the neighbours answer, join a club that invites them and come with a parade', async () => {
    const player = await Player.newcomer(townhall);
    const venue = 'class vandrel.game.map.structures.Venue';
    const house = { __id: venue, id: 'library_1', pos: { x: 3, y: 180 } };
    await player.push(
        cityOf({ houses: [house, { __id: venue, id: 'gray_building_venue_2x2', pos: house.pos }] }),
    );
    const [neighbour] = (await player.ask('getFriends', {}, 'friends')).list;
    const visit = await player.ask('getFriendState', neighbour, 'friendState');
    const city = JSON.parse(Buffer.from(visit.data, 'base64')).gameController;
    assert.ok(city.mapobjects.length > 100);
    assert.equal(city.player.socialInfo.fb.uname, neighbour.fb.uname);
    const residents = city.mapobjects.flatMap(({ friendId }) => friendId ?? []).sort();
    assert.deepEqual(residents, Object.keys(city.player.friendManager.friends).sort());

    const club = { name: 'Lanterns', description: 'Lights for everybody', billboard: {} };
    const { clubid } = await player.ask('createClub', club, 'clubCreated');
    const { chatid } = await player.ask('openChat', { receiverid: neighbour.userid }, 'openedChat');
    await player.ask('sendChatMessage', { chatid, message: 'Join us!', data: { clubid } }, 'sentChatMessage');
    assert.equal((await player.hear('chatMessage')).chatid, chatid);
    const { data } = await player.ask('getClubsData', { clubids: [clubid] }, 'clubsData');
    assert.equal(data[clubid].members_amount, 2);
    await player.ask('joinGroupChat', { clubid }, 'groupChatJoined');
    player.say('postGroupChat', { chatid: clubid, message: 'Is anybody here?' });
    assert.equal((await player.hear('groupChatMessage')).userid, neighbour.userid);

    const request = { type: 'RequestParade', receiverid: neighbour.userid, payload: '["RequestParade"]' };
    await player.ask('postNotification', request, 'notificationPosted');
    let notes = [];
    await until(
        async () => (notes = (await player.ask('getNotifications', {}, 'notifications')).list).length,
    );
    assert.deepEqual(JSON.parse(notes[0].payload), [{ fun: 120, cellpos: [3, 180] }]);
});

test('neighbours also begin: they write, invite, ask for a parade and lead one, each in due time', async () => {
    const player = await Player.newcomer(townhall);
    const house = {
        __id: 'class vandrel.game.map.structures.Building',
        id: 'library_1',
        pos: { x: 3, y: 180 },
    };
    const notes = async () => (await player.ask('getNotifications', {}, 'notifications')).list;
    const typesOf = (list) => list.map(({ type }) => type).sort();

    await player.push(cityOf({ level: 1, houses: [house] }));
    await player.ask('login', player.credentials, 'loggedIn');
    await player.push(cityOf({ level: 4, houses: [house] }));
    assert.deepEqual(await notes(), [], 'nobody disturbs the tutorial');
    await player.ask('login', player.credentials, 'loggedIn');
    await until(async () => (await notes()).length > 0);
    await player.ask('login', player.credentials, 'loggedIn');
    assert.equal((await notes()).length, 1, 'who was away for a moment only has missed nothing');

    await player.ask(
        'dismissNotifications',
        { ids: (await notes()).map(({ id }) => id) },
        'notificationsDismissed',
    );
    for (const deed of ['leadParade', 'askForParade', 'inviteAsResident', 'writeFirst', 'inviteToClub']) {
        await townhall.wish(`neighbour ${player.userid} ${deed}`);
    }
    assert.deepEqual(typesOf(await notes()), ['AddedAsResident', 'LaunchedFriendParade', 'RequestParade']);
    const { originid: receiverid } = (await notes()).find(({ type }) => type === 'AddedAsResident');
    const reply = { type: 'AddedAsResidentReply', receiverid, payload: '{"sameAnswer":true}' };
    await player.ask('postNotification', reply, 'notificationPosted');
    let invitation;
    let isQuizDiscussed = false;
    while (!invitation || !isQuizDiscussed) {
        const { message, data } = await player.hear('chatMessage');
        invitation ??= data;
        isQuizDiscussed ||= /same/i.test(message);
    }
    const { data } = await player.ask('getClubsData', { clubids: [invitation.clubid] }, 'clubsData');
    assert.equal(data[invitation.clubid].name, invitation.clubName);
    await player.ask('joinClub', { clubid: invitation.clubid }, 'clubJoined');
    const { messages } = await player.ask('joinGroupChat', { clubid: invitation.clubid }, 'groupChatJoined');
    assert.ok(new Set(messages.map(({ userid }) => userid)).size > 1, 'they have been talking');

    await player.ask(
        'dismissNotifications',
        { ids: (await notes()).map(({ id }) => id) },
        'notificationsDismissed',
    );
    const neighbours = await friendIds(player);
    for (const receiverid of neighbours) {
        const parade = { type: 'LaunchedFriendParade', receiverid, payload: '[]' };
        await player.ask('postNotification', parade, 'notificationPosted');
    }
    for (let thanks = 0; thanks < neighbours.length;) {
        if (saysThanks.has((await player.hear('chatMessage')).message)) ++thanks;
    }
    await townhall.wish(`neighbour ${player.userid} askForParade`);
    assert.deepEqual(await notes(), [], 'nobody asks a guest who may not lead the next parade yet');
});
