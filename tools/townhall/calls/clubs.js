import { newId } from '../Records.js';
import { Refusal } from '../Refusal.js';
import { listOf, maybe, record, text, textOrNothing, wholeNumber } from '../forms.js';
import { now } from '../time.js';

const kMostClubs = 100;
const kMostFounded = 10;
const kShortestName = 4;
const kMostJoinedTold = 20;
const kSecondsBetweenNews = 2;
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

function describe(records, clubid) {
    const [[date_ts, message] = []] = records.newest(1, Infinity, 'message', clubid);
    const last_message = message && { userid: message.senderid, date_ts };
    const members_amount = records.count('member', clubid);
    return { clubid, ...records.get('club', clubid), members_amount, last_message };
}

/** Who came last, apart from the owner. */
const joinedLately = (records, { clubid, ownerid }) =>
    records
        .list('member', clubid)
        .filter(([userid, since]) => userid !== ownerid && Number.isFinite(since))
        .map(([userid, date_ts]) => ({ userid, date_ts }))
        .sort((one, other) => other.date_ts - one.date_ts)
        .slice(0, kMostJoinedTold);

/** Only members hear who has written last, and only the owner hears who has joined. */
const tellTo = (records, userid, { last_message, ...club }) => ({
    ...club,
    last_message: records.get('member', club.clubid, userid) ? last_message : undefined,
    joined: club.ownerid === userid ? joinedLately(records, club) : undefined,
});

/** Members who are here hear what the club is like now: soon, but of a busy club no more often than that. */
export function spreadNews({ townhall, records }, clubid) {
    townhall.later(`news of ${clubid}`, kSecondsBetweenNews, () => {
        if (!records.get('club', clubid)) return;
        const club = describe(records, clubid);
        for (const member of membersOf(records, clubid).filter((userid) => townhall.present(userid)))
            townhall.tell(member, 'clubsData', { data: { [clubid]: tellTo(records, member, club) } });
    });
}

export const clubs = {
    createClub: {
        takes: { name: text(200), description: kDescription, billboard: kBillboard },
        replies: 'clubCreated',
        async answer({ records, userid }, { name, description, billboard }) {
            if (name.replace(/\s/g, '').length < kShortestName) return { success: false };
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
        async answer(context, { clubid }) {
            const { records, userid } = context;
            find(records, clubid);
            if (records.get('member', clubid, userid)) return { clubid };
            if (clubsOf(records, userid).length >= kMostClubs)
                throw new Refusal('TooMany', 'Nobody has so many clubs.');
            await records.change((change) => enter(change, clubid, userid));
            spreadNews(context, clubid);
            return { clubid };
        },
    },

    // When the owner leaves, the club ends for everybody.
    leaveClub: {
        takes: { clubid: text() },
        replies: 'clubLeft',
        async answer(context, { clubid }) {
            const { townhall, records, userid } = context;
            const leaving = await records.change((change) => {
                const isOwner = records.get('club', clubid)?.ownerid === userid;
                const all = isOwner ? membersOf(records, clubid) : [userid];
                for (const member of all) leave(change, clubid, member);
                if (isOwner) change.remove(['club', clubid]);
                return all;
            });
            for (const member of leaving) if (member !== userid) townhall.tell(member, 'clubLeft', { clubid });
            spreadNews(context, clubid);
            return { clubid };
        },
    },

    setClubData: {
        takes: {
            clubid: text(),
            data: record({ description: maybe(kDescription), billboard: maybe(kBillboard) }),
        },
        replies: 'clubDataSet',
        async answer(context, { clubid, data }) {
            const { records, userid } = context;
            const club = find(records, clubid);
            if (club.ownerid !== userid)
                throw new Refusal('NotYours', 'Only its owner changes a club.', 'clubid');
            const description = data.description ?? club.description;
            const billboard = data.billboard ?? club.billboard;
            await records.change(({ put }) => put(['club', clubid], { ...club, description, billboard }));
            spreadNews(context, clubid);
            return { clubid };
        },
    },

    getClubsData: {
        takes: { clubids: listOf(text(), 1000) },
        replies: 'clubsData',
        answer({ records, userid }, { clubids }) {
            const all = [...new Set(clubids)];
            const known = all.filter((clubid) => records.get('club', clubid));
            return {
                data: Object.fromEntries(
                    known.map((clubid) => [clubid, tellTo(records, userid, describe(records, clubid))]),
                ),
                gone: all.filter((clubid) => !records.get('club', clubid)),
            };
        },
    },

    getUserDetails: {
        takes: { userid: text() },
        replies: 'userDetails',
        answer: ({ records }, { userid }) => ({ userid, clubs: clubsOf(records, userid) }),
    },
};
