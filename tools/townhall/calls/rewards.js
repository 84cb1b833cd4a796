import { readFileSync } from 'node:fs';

import { flag, listOf, maybe, number, oneOf, record, text, textOrNothing, wholeNumber } from '../forms.js';
import { kMostFriends } from './friendship.js';

/** Far more than the book has: all scores of a thousand friends are one answer. */
const kMostChapters = 100;
const kCodes = new Map(Object.entries(JSON.parse(readFileSync(new URL('../codes.json', import.meta.url)))));

/** Scores, codes and purchases: what players earn, and what they have already got for it. */
export const rewards = {
    setScore: {
        takes: { level: wholeNumber(0, kMostChapters), score: number },
        replies: 'scoreUpdated',
        async answer({ records, userid }, { level, score }) {
            const best = Math.max(score, records.get('score', userid, level) ?? score);
            await records.change(({ put }) => put(['score', userid, level], best));
            return { level, score: best };
        },
    },

    getScores: {
        // The player's own scores stand among them.
        takes: { userids: listOf(text(), 1 + kMostFriends) },
        replies: 'scores',
        byClerk: true,
        answer({ records }, { userids }) {
            const scoresOf = (userid) =>
                records.list('score', userid).map(([level, score]) => ({ level, score }));
            const asked = [...new Set(userids)];
            return { list: Object.fromEntries(asked.map((userid) => [userid, scoresOf(userid)])) };
        },
    },

    // The answer may get lost, so the same player hears it as often as asked: the game pays each code once.
    redeemCode: {
        takes: { code: text() },
        replies: 'codeRedeemed',
        answer({ townhall, caller, userid }, { code: typed }) {
            const code = typed.toUpperCase();
            const refuse = (error) => ({ code: typed, status: 0, error, payload: '{}' });
            const { accounts, addresses } = townhall.gate;
            const guesses = [accounts.guesses.of(userid), addresses.guesses.of(caller.address)];
            if (!guesses.every((allowance) => allowance.has(1))) {
                return refuse('Too many codes that nobody knows. Try again in a few minutes.');
            }
            if (!kCodes.has(code)) {
                for (const allowance of guesses) allowance.take(1);
                return refuse('Nobody here knows this code. Is every letter right?');
            }
            return { code: typed, status: 1, error: '', payload: JSON.stringify(kCodes.get(code)) };
        },
    },

    // The same player may ask again when an answer was lost; nobody else is paid for this receipt.
    iap: {
        takes: {
            transaction: record({
                transaction_id: text(500),
                receipt: text(1e5),
                signature: maybe(textOrNothing(5000)),
                product_id: text(200),
            }),
            platform: oneOf('ios', 'android'),
            sandbox: maybe(flag),
        },
        replies: 'iapVerified',
        async answer(
            { townhall, records, userid },
            { transaction: { transaction_id, product_id }, platform },
        ) {
            const verdict = (success, permanentError) => ({
                product_id,
                transaction_id,
                success,
                permanentError,
            });
            if (!townhall.knowsProduct(product_id, platform)) return verdict(false, true);
            // No store can be asked from here, so the game shall ask again later.
            if (!townhall.trusting) return verdict(false, false);
            const receipt = await records.change(({ put }) => {
                const known = records.get('receipt', platform, transaction_id);
                const receipt = known ?? { userid, product_id };
                if (!known) put(['receipt', platform, transaction_id], receipt);
                return receipt;
            });
            const isTheirs = receipt.userid === userid && receipt.product_id === product_id;
            return verdict(isTheirs, !isTheirs);
        },
    },
};
