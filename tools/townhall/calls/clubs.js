import { newId } from '../Records.js';
import { Refusal } from '../Refusal.js';
import { listOf, maybe, record, text, textOrNothing, wholeNumber } from '../forms.js';
import { now } from '../time.js';
import { forgetMessages } from './chats.js';

const kMostClubs = 100;
const kMostFounded = 10;
/** In bytes, without spaces, as the game counts. */
const kShortestName = 4;
const kDescription = textOrNothing(1000);
const kBillboard = record({
    text: maybe(textOrNothing(1000)),
    styleIndex: maybe(wholeNumber(1, 5)),
    fontIndex: maybe(wholeNumber(1, 6)),
});

export const clubsOf = (records, userid) => records.list('clubOf', userid).map(([clubid]) => clubid);
const membersOf = (records, clubid) => records.list('member', clubid).map(([userid]) => userid);

export function enter({ put }, clubid, userid) {
    put(['member', clubid, userid], now());
    put(['clubOf', userid, clubid], true);
}

/**
 * The clubs in which a player sees a friend. Neighbours join whoever invites them, and are everybody's friends: among
 * their clubs only those appear that neighbours have founded, and the player's own.
 */
export function clubsOfFriend(records, friend, own) {
    const known = clubsOf(records, friend);
    if (!records.get('account', friend).isNeighbour) return known;
    return [...new Set([...known, ...own.filter((clubid) => records.get('member', clubid, friend))])];
}

function leave({ remove }, clubid, userid) {
    remove(['member', clubid, userid]);
    remove(['clubOf', userid, clubid]);
}

function find(records, clubid) {
    const club = records.get('club', clubid);
    if (!club) throw new Refusal('NoClub', 'There is no such club.', 'clubid');
    return club;
}

/** The club, if this player is in it. */
export function findOwn(records, userid, clubid) {
    const club = find(records, clubid);
    if (!records.get('member', clubid, userid))
        throw new Refusal('NoMember', 'You are not in this club.', 'clubid');
    return club;
}

const describe = (records, clubid) => ({
    clubid,
    ...records.get('club', clubid),
    members_amount: records.count('member', clubid),
});

export const clubs = {
    createClub: {
        takes: { name: text(200), description: kDescription, billboard: kBillboard },
        replies: 'clubCreated',
        async answer({ records, userid }, { name, description, billboard }) {
            if (Buffer.byteLength(name.replace(/[ \t-\r]/g, '')) < kShortestName) return { success: false };
            const clubid = newId();
            const success = await records.change((change) => {
                const own = clubsOf(records, userid);
                const founded = own.filter((one) => records.get('club', one)?.ownerid === userid);
                if (own.length >= kMostClubs || founded.length >= kMostFounded) return false;
                change.put(['club', clubid], { ownerid: userid, name, description, billboard });
                enter(change, clubid, userid);
                return true;
            });
            return success ? { success, clubid } : { success };
        },
    },

    joinClub: {
        takes: { clubid: text() },
        replies: 'clubJoined',
        // The club may end at the same moment.
        async answer({ townhall, records, userid }, { clubid }) {
            await records.change((change) => {
                find(records, clubid);
                if (records.get('member', clubid, userid)) return;
                if (townhall.neighbours.has(userid)) return change.put(['member', clubid, userid], now());
                if (clubsOf(records, userid).length >= kMostClubs)
                    throw new Refusal('TooMany', 'Nobody has so many clubs.');
                enter(change, clubid, userid);
            });
            return { clubid };
        },
    },

    // When the owner leaves, the club ends for everybody.
    leaveClub: {
        takes: { clubid: text() },
        replies: 'clubLeft',
        async answer({ townhall, records, userid }, { clubid }) {
            const { leaving, hasEnded } = await records.change((change) => {
                const isOwner = records.get('club', clubid)?.ownerid === userid;
                const all = isOwner ? membersOf(records, clubid) : [userid];
                for (const member of all) leave(change, clubid, member);
                if (isOwner) change.remove(['club', clubid]);
                return { leaving: all, hasEnded: isOwner };
            });
            for (const member of leaving)
                if (member !== userid) townhall.tell(member, 'clubLeft', { clubid });
            if (hasEnded) await forgetMessages(records, clubid);
            return { clubid };
        },
    },

    setClubData: {
        takes: {
            clubid: text(),
            data: record({ description: maybe(kDescription), billboard: maybe(kBillboard) }),
        },
        replies: 'clubDataSet',
        async answer({ records, userid }, { clubid, data }) {
            const club = find(records, clubid);
            if (club.ownerid !== userid)
                throw new Refusal('NotYours', 'Only its owner changes a club.', 'clubid');
            const description = data.description ?? club.description;
            const billboard = data.billboard ?? club.billboard;
            await records.change(({ put }) => put(['club', clubid], { ...club, description, billboard }));
            return { clubid };
        },
    },

    getClubsData: {
        takes: { clubids: listOf(text(), 1000) },
        replies: 'clubsData',
        byClerk: true,
        answer({ records }, { clubids }) {
            const known = [...new Set(clubids)].filter((clubid) => records.get('club', clubid));
            return { data: Object.fromEntries(known.map((clubid) => [clubid, describe(records, clubid)])) };
        },
    },

    getUserDetails: {
        takes: { userid: text() },
        replies: 'userDetails',
        answer: ({ records }, { userid }) => ({ userid, clubs: clubsOf(records, userid) }),
    },
};
