import { anything, maybe, number, text, wholeNumber, words } from '../forms.js';
import { addMessage, messagesBefore } from './chats.js';
import { findOwn } from './clubs.js';

const kPage = 15;

// A club has one chat, so the club's id names it as well.
const pageOf = (records, clubid, time, count) =>
    messagesBefore(records, clubid, time, count).map(({ senderid, ...message }) => ({
        userid: senderid,
        ...message,
    }));

export const groupChats = {
    // A message does not say which club it belongs to: only who has this chat open may hear it.
    joinGroupChat: {
        takes: { clubid: text() },
        replies: 'groupChatJoined',
        answer({ townhall, records, caller, userid }, { clubid }) {
            findOwn(records, userid, clubid);
            caller.openClub = clubid;
            townhall.neighbours.joinClubChat(clubid);
            return { clubid, chatid: clubid, messages: pageOf(records, clubid, Infinity, kPage) };
        },
    },

    leaveGroupChat: {
        takes: { chatid: text() },
        replies: 'groupChatLeft',
        answer({ caller }, { chatid }) {
            if (caller.openClub === chatid) caller.openClub = undefined;
            return { chatid };
        },
    },

    // The sender's game shows the message by itself.
    postGroupChat: {
        takes: { chatid: text(), message: words, data: maybe(anything(2000)) },
        async answer({ townhall, records, userid }, { chatid, message, data }) {
            // The club may end at the same moment.
            const date_ts = await records.change((change) => {
                findOwn(records, userid, chatid);
                return addMessage(change, records, chatid, { message, senderid: userid, data });
            });
            for (const listener of townhall.gate.connections) {
                const isOther = listener.openClub === chatid && listener.userid !== userid;
                if (!isOther || !records.get('member', chatid, listener.userid)) continue;
                listener.tell('groupChatMessage', { message, userid, date_ts, data });
            }
            townhall.neighbours.hearClub(chatid, userid);
        },
    },

    getGroupChatHistory: {
        takes: { chatid: text(), messages_before_ts: number, messages_count: wholeNumber(1, 100) },
        replies: 'groupChatHistory',
        byClerk: true,
        answer({ records, userid }, { chatid, messages_before_ts, messages_count }) {
            findOwn(records, userid, chatid);
            return { messages: pageOf(records, chatid, messages_before_ts, messages_count) };
        },
    },
};
