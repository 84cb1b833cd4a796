import { newId } from '../Records.js';
import { Refusal } from '../Refusal.js';
import { listOf, oneOf, text } from '../forms.js';
import { now } from '../time.js';
import { hasChosen } from './friendship.js';

/** A long parade in a large city cheers up hundreds of houses. */
const kLongestPayload = 60_000;
/** Of those that are handed out together. The rest comes when these are dealt with. */
const kLongestList = 1e6;
const kMostWaiting = 100;
const kMostFromFriend = 20;
const kMostFromStranger = 3;

function isJson(text) {
    try {
        JSON.parse(text);
        return true;
    } catch {
        return false;
    }
}

/** The game of a receiver who doesn't know the sender would leave a request here for ever. */
const isAnswered = (records, receiverid, { type, originid }) =>
    type !== 'RequestParade' || records.get('friend', receiverid, originid) !== undefined;

/** What waits for the player: [id, note], the oldest first. Their texts are long, and lie apart. */
const waitingFor = (records, userid) =>
    records.list('notification', userid).sort(([, a], [, b]) => a.since - b.since);

/**
 * The notes that make room for a new one: of the sender's own the oldest, and in a full mailbox the oldest of people
 * whom the receiver has not chosen. Nobody can fill it for the others.
 */
function findLeaving(records, receiverid, senderid) {
    const waiting = waitingFor(records, receiverid);
    const isFriend = hasChosen(records, receiverid, senderid);
    const own = waiting.filter(([, { originid }]) => originid === senderid);
    if (own.length >= (isFriend ? kMostFromFriend : kMostFromStranger)) return [own[0]];
    if (waiting.length < kMostWaiting) return [];
    const leaving =
        waiting.find(([, { originid }]) => !hasChosen(records, receiverid, originid)) ??
        (isFriend && waiting[0]);
    if (!leaving) throw new Refusal('TooMany', 'Wait until the last notes have been read.');
    return [leaving];
}

function dismiss({ remove }, userid, ids) {
    for (const id of ids) {
        remove(['notification', userid, id]);
        remove(['noteText', userid, id]);
    }
}

export const notifications = {
    getNotifications: {
        takes: {},
        replies: 'notifications',
        byClerk: true,
        async answer({ records, userid }) {
            const waiting = waitingFor(records, userid);
            // Who isn't a friend any more may have left some.
            const unanswered = waiting.filter(([, note]) => !isAnswered(records, userid, note));
            const ids = unanswered.map(([id]) => id);
            if (ids.length > 0) await records.change((change) => dismiss(change, userid, ids));
            let length = 0;
            const list = waiting
                .filter((note) => !unanswered.includes(note))
                // An older town hall has kept the text in the note.
                .map(([id, { since, ...note }]) => ({
                    id,
                    payload: records.get('noteText', userid, id),
                    ...note,
                }))
                .filter(({ payload }) => (length += payload.length) <= kLongestList);
            return { list };
        },
    },

    postNotification: {
        takes: {
            type: oneOf('LaunchedFriendParade', 'RequestParade', 'AddedAsResident', 'AddedAsResidentReply'),
            receiverid: text(),
            payload: (value) => text(kLongestPayload)(value) && isJson(value),
        },
        replies: 'notificationPosted',
        async answer({ townhall, records, userid }, { type, receiverid, payload }) {
            if (!records.get('account', receiverid)) {
                throw new Refusal('NoPlayer', 'There is no such player.', 'receiverid');
            }
            if (!isAnswered(records, receiverid, { type, originid: userid })) {
                throw new Refusal('NoFriend', 'Only friends ask for parades.', 'receiverid');
            }
            const note = { type, originid: userid };
            const id = newId();
            await records.change((change) => {
                const leaving = findLeaving(records, receiverid, userid).map(([old]) => old);
                dismiss(change, receiverid, leaving);
                change.put(['notification', receiverid, id], { since: now(), ...note });
                change.put(['noteText', receiverid, id], payload);
            });
            townhall.present(receiverid)?.notice?.({ id, payload, ...note });
            return {};
        },
    },

    dismissNotifications: {
        takes: { ids: listOf(text()) },
        replies: 'notificationsDismissed',
        async answer({ records, userid }, { ids }) {
            await records.change((change) => dismiss(change, userid, ids));
            return {};
        },
    },
};
