import { newId } from '../Records.js';
import { Refusal } from '../Refusal.js';
import { anything, listOf, maybe, number, record, text, wholeNumber } from '../forms.js';
import { kNetwork, kSquaresAround, squareOf } from './accounts.js';
import { clubsOf, clubsOfFriend } from './clubs.js';
import { hasChosen, kMostFriends, kUnasked } from './friendship.js';

/** Anybody may add anybody, but so much room is left for those whom a player adds. */
const kMostAddedByOthers = 500;
const kPlayersLookedAt = 500;
const kNearbySquares = 5;

const friendsOf = (records, userid) => records.list('friend', userid).map(([friend]) => friend);

/** Tells how many of them could not become friends because they have so many. */
function befriend({ townhall, records, userid }, others) {
    return records.change(({ put }) => {
        const friends = new Map(records.list('friend', userid));
        const strangers = others.filter((other) => other !== userid && !friends.has(other));
        const welcoming = strangers.filter(
            (other) => townhall.neighbours.has(other) || records.count('friend', other) < kMostAddedByOthers,
        );
        if (friends.size + welcoming.length > kMostFriends)
            throw new Refusal('TooMany', 'Nobody has so many friends.');
        for (const other of others) if (friends.has(other)) put(['friend', userid, other], true);
        for (const stranger of welcoming) {
            put(['friend', userid, stranger], true);
            put(['friend', stranger, userid], kUnasked);
        }
        return strangers.length - welcoming.length;
    });
}

/** Players with a city. The search begins anywhere, so that everybody is met some day. */
function somePlayers(records) {
    const anyone = newId();
    return [...new Set([anyone, ''].flatMap((first) => records.keysFrom(first, kPlayersLookedAt, 'city')))];
}

function suits(interest, { location, genders }) {
    const isNear = (name) => {
        const apart = Math.abs(squareOf(interest?.[name]) - squareOf(location[name]));
        return Math.min(apart, kSquaresAround - apart) <= kNearbySquares;
    };
    if (location && !(isNear('latitude') && isNear('longitude'))) return false;
    return !genders?.length || !interest?.gender || genders.includes(interest.gender);
}

function meetPlayers({ records, userid }, { number, ...wishes }) {
    const known = new Set([userid, ...friendsOf(records, userid)]);
    const list = somePlayers(records)
        .filter((player) => !known.has(player) && suits(records.get('interest', player), wishes))
        .slice(0, number)
        .map((player) => ({ userid: player }));
    return { list };
}

export const friends = {
    getFriends: {
        takes: {},
        replies: 'friends',
        byClerk: true,
        answer({ records, userid }) {
            const own = clubsOf(records, userid);
            // By their ids on social networks people can be found elsewhere, which only they may allow.
            const list = friendsOf(records, userid).map((friend) => ({
                userid: friend,
                clubs: clubsOfFriend(records, friend, own),
                ...(hasChosen(records, friend, userid) && records.get('account', friend).networks),
            }));
            return { list };
        },
    },

    // Both become friends at once: who was invited finds the other listed.
    addFriend: {
        takes: { userid: text() },
        replies: 'friendAdded',
        async answer(context, { userid: other }) {
            if (!context.records.get('account', other))
                throw new Refusal('NoPlayer', 'There is no such player.', 'userid');
            if ((await befriend(context, [other])) > 0)
                throw new Refusal('TooMany', 'This player has too many friends.', 'userid');
            return { userid: other };
        },
    },

    removeFriend: {
        takes: { userid: text() },
        replies: 'friendRemoved',
        async answer({ records, userid }, { userid: other }) {
            await records.change(({ remove }) => {
                remove(['friend', userid, other]);
                remove(['friend', other, userid]);
            });
            return { userid: other };
        },
    },

    reportSocFriends: {
        takes: { type: kNetwork, uids: listOf(text(), 5000) },
        replies: 'socFriendsReported',
        async answer(context, { type, uids }) {
            const players = uids.map((uid) => context.records.get('network', type, uid)).filter(Boolean);
            await befriend(context, [...new Set(players)]);
            return {};
        },
    },

    getRndPlayers: {
        takes: {
            number: wholeNumber(1, 100),
            type: maybe(text()),
            location: maybe(record({ latitude: number, longitude: number })),
            genders: maybe(listOf(text())),
        },
        replies: 'rndPlayers',
        byClerk: true,
        answer: meetPlayers,
    },

    getRandomPlayers: {
        takes: { number: wholeNumber(1, 100), type: maybe(text()), interest: maybe(anything(1000)) },
        replies: 'randomPlayers',
        byClerk: true,
        answer: (context, { number }) => meetPlayers(context, { number }),
    },
};
