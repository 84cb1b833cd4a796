import { newId } from '../Records.js';
import { Refusal } from '../Refusal.js';
import { listOf, oneOf, text } from '../forms.js';
import { now } from '../time.js';

/** A long parade in a large city cheers up hundreds of houses. */
const kLongestPayload = 60_000;
const kMostFromOne = 20;
const kMostWaiting = 100;

function isJson(text) {
    try {
        JSON.parse(text);
        return true;
    } catch {
        return false;
    }
}

export const notifications = {
    getNotifications: {
        takes: {},
        replies: 'notifications',
        answer({ records, userid }) {
            const waiting = records.list('notification', userid).sort(([, a], [, b]) => a.since - b.since);
            return { list: waiting.map(([id, { since, ...notification }]) => ({ id, ...notification })) };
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
            // The game of a receiver who doesn't know the sender would leave it here for ever.
            if (type === 'RequestParade' && !records.get('friend', receiverid, userid)) {
                throw new Refusal('NoFriend', 'Only friends ask for parades.', 'receiverid');
            }
            const waiting = records.list('notification', receiverid);
            const own = waiting.filter(([, { originid }]) => originid === userid);
            if (own.length >= kMostFromOne || waiting.length >= kMostWaiting) {
                throw new Refusal('TooMany', 'Wait until the last notes have been read.');
            }
            const notification = { type, originid: userid, payload };
            const id = newId();
            await records.change(({ put }) =>
                put(['notification', receiverid, id], { since: now(), ...notification }),
            );
            townhall.present(receiverid)?.notice?.({ id, ...notification });
            return {};
        },
    },

    dismissNotifications: {
        takes: { ids: listOf(text()) },
        replies: 'notificationsDismissed',
        async answer({ records, userid }, { ids }) {
            await records.change(({ remove }) => ids.forEach((id) => remove(['notification', userid, id])));
            return {};
        },
    },
};
