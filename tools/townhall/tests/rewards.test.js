import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { after, before, test } from 'node:test';

import { kMostFriends } from '../calls/friendship.js';
import { Player, openTownhall, tables } from './support/townhall.js';

let townhall;
before(async () => (townhall = await openTownhall({ options: ['--trusting'] })));
after(() => townhall.remove());

const purchaseOf = (transaction_id, product_id = tables.configuration.iap.ios[0].id) => ({
    transaction: { transaction_id, receipt: 'paper', product_id },
    platform: 'ios',
    sandbox: false,
});

test('a purchase is confirmed to its buyer, however often asked, and to nobody else', async () => {
    const buyer = await Player.newcomer(townhall);
    const thief = await Player.newcomer(townhall);
    for (const [name, player, purchase, success, permanentError] of [
        ['bought', buyer, purchaseOf('1'), true, false],
        ['the answer was lost', buyer, purchaseOf('1'), true, false],
        ['a receipt of somebody else', thief, purchaseOf('1'), false, true],
        [
            'another product for the same money',
            buyer,
            purchaseOf('1', tables.configuration.iap.ios[1].id),
            false,
            true,
        ],
        ['nothing that we sell', buyer, purchaseOf('2', 'a yacht'), false, true],
    ]) {
        const { product_id, transaction_id } = purchase.transaction;
        const verdict = await player.ask('iap', purchase, 'iapVerified');
        assert.deepEqual(verdict, { product_id, transaction_id, success, permanentError }, name);
    }

    const strict = await openTownhall();
    try {
        const verdict = await (await Player.newcomer(strict)).ask('iap', purchaseOf('1'), 'iapVerified');
        assert.deepEqual(
            [verdict.success, verdict.permanentError],
            [false, false],
            'no store has confirmed it',
        );
    } finally {
        await strict.remove();
    }
});

test('what was paid is given, also when it has left the shop before the answer came', async () => {
    const later = structuredClone(tables);
    const [gone] = later.configuration.iap.ios;
    gone.enabled = 'false';
    const file = `${townhall.data}/later.json`;
    writeFileSync(file, JSON.stringify(later));
    const hall = await openTownhall({ options: ['--trusting', '--tables', file] });
    try {
        const buyer = await Player.newcomer(hall);
        const { success } = await buyer.ask('iap', purchaseOf('3', gone.id), 'iapVerified');
        assert.ok(success);
    } finally {
        await hall.remove();
    }
});

test('a code is worth the same however often asked, since answers get lost, and cannot be guessed', async () => {
    const player = await Player.newcomer(townhall);
    const redeem = async (code) => {
        const { status, error, payload } = await player.ask('redeemCode', { code }, 'codeRedeemed');
        assert.equal(error === '', status === 1, 'the player reads why');
        return status && JSON.parse(payload);
    };
    for (const code of ['parade', 'PARADE']) assert.deepEqual(await redeem(code), { coins: 5000 });
    for (let i = 0; i < 30; ++i) assert.equal(await redeem(`GUESS${i}`), 0);
    assert.equal(await redeem('PARADE'), 0, 'a right guess among so many is not told');
    const neighbour = await Player.newcomer(townhall);
    const { status } = await neighbour.ask('redeemCode', { code: 'PARADE' }, 'codeRedeemed');
    assert.equal(status, 1, 'others behind the same address are not locked out');
});

test('the best score of a chapter stays', async () => {
    const player = await Player.newcomer(townhall);
    for (const score of [700, 900, 300]) await player.ask('setScore', { level: 2, score }, 'scoreUpdated');
    const { list } = await player.ask('getScores', { userids: [player.userid, 'nobody'] }, 'scores');
    assert.deepEqual(list, { [player.userid]: [{ level: 2, score: 900 }], nobody: [] });
});

test('who has as many friends as one can have finds them all on the leaderboard', async () => {
    const player = await Player.newcomer(townhall);
    const friends = Array.from({ length: kMostFriends }, (_, i) => `friend${i}`);
    const { list } = await player.ask('getScores', { userids: [player.userid, ...friends] }, 'scores');
    assert.equal(Object.keys(list).length, 1 + kMostFriends);
});
