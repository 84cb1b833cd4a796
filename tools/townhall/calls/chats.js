import { newId } from '../Records.js';
import { Refusal } from '../Refusal.js';
import { anything, isRecord, maybe, number, text, wholeNumber, words } from '../forms.js';
import { now } from '../time.js';
import { hasChosen } from './friendship.js';

const kMostForgottenAtOnce = 1000;
/** Anybody may write to anybody, but the rest is left for those to whom a player writes, and for chosen friends. */
const kMostChats = 1000;
const kMostOpenedByOthers = 500;
const kPage = 20;

/** The newest messages before a time, the newest first. Friends' and clubs' chats are kept alike. */
export function messagesBefore(records, chatid, time, count = kPage) {
    return records
        .newest(count, time, 'message', chatid)
        .map(([date_ts, message]) => ({ date_ts, ...message }));
}

/** Every message of a chat has a time of its own, since the game turns pages by it. */
export function addMessage({ put }, records, chatid, message) {
    const [[last] = [0]] = records.newest(1, Infinity, 'message', chatid);
    const date_ts = Math.max(now(), last + 0.001);
    put(['message', chatid, date_ts], message);
    return date_ts;
}

/** Some at a time: a long talk shall keep nobody waiting. */
export async function forgetMessages(records, chatid) {
    for (;;) {
        const times = records.keysFrom(0, kMostForgottenAtOnce, 'message', chatid);
        if (times.length === 0) return;
        await records.change(({ remove }) => times.forEach((time) => remove(['message', chatid, time])));
    }
}

/** The other one in a chat between two. */
function partnerIn(records, userid, chatid) {
    const members = records.get('chat', chatid);
    if (!members?.includes(userid)) throw new Refusal('NoChat', 'You have no such chat.', 'chatid');
    return members.find((member) => member !== userid);
}

/** A page, after which the chat counts as read: what somebody writes meanwhile is in both or in neither. */
function readPage(records, put, userid, partner, chatid, time, count) {
    put(['chatWith', userid, partner], { chatid, unread: 0 });
    return { chatid, messages: messagesBefore(records, chatid, time, count) };
}

export const chats = {
    getChats: {
        takes: {},
        replies: 'chats',
        answer({ records, userid }) {
            const list = records.list('chatWith', userid).map(([receiverid, { chatid, unread }]) => ({
                chatid,
                receiverid,
                unread_count_messages: unread || undefined,
            }));
            return { list };
        },
    },

    openChat: {
        takes: { receiverid: text() },
        replies: 'openedChat',
        async answer({ townhall, records, userid }, { receiverid }) {
            if (receiverid === userid || !records.get('account', receiverid)) {
                throw new Refusal('NoPlayer', 'There is no such player.', 'receiverid');
            }
            return records.change(({ put }) => {
                const known = records.get('chatWith', userid, receiverid);
                const chatid = known?.chatid ?? newId();
                if (!known) {
                    const isWanted = hasChosen(records, receiverid, userid);
                    for (const [who, most] of [
                        [userid, kMostChats],
                        [receiverid, isWanted ? kMostChats : kMostOpenedByOthers],
                    ]) {
                        if (records.count('chatWith', who) < most || townhall.neighbours.has(who)) continue;
                        throw new Refusal('TooMany', 'Nobody can have so many chats.', 'receiverid');
                    }
                    put(['chat', chatid], [userid, receiverid]);
                    put(['chatWith', receiverid, userid], { chatid, unread: 0 });
                }
                return { receiverid, ...readPage(records, put, userid, receiverid, chatid, Infinity) };
            });
        },
    },

    getChatMessages: {
        takes: { chatid: text(), messages_count: wholeNumber(1, 100), messages_before_ts: number },
        replies: 'chatMessages',
        async answer({ records, userid }, { chatid, messages_count, messages_before_ts }) {
            const partner = partnerIn(records, userid, chatid);
            return records.change(({ put }) =>
                readPage(records, put, userid, partner, chatid, messages_before_ts, messages_count),
            );
        },
    },

    sendChatMessage: {
        takes: {
            chatid: text(),
            message: words,
            data: maybe((data) => isRecord(data) && anything(2000)(data)),
        },
        replies: 'sentChatMessage',
        async answer({ townhall, records, userid }, { chatid, message, data }) {
            const partner = partnerIn(records, userid, chatid);
            const date_ts = await records.change((change) => {
                const date_ts = addMessage(change, records, chatid, { message, senderid: userid, data });
                const { unread } = records.get('chatWith', partner, userid);
                change.put(['chatWith', partner, userid], { chatid, unread: unread + 1 });
                change.put(['chatWith', userid, partner], { chatid, unread: 0 });
                return date_ts;
            });
            townhall.tell(partner, 'chatMessage', { chatid, message, date_ts, data });
            return { chatid };
        },
    },
};
