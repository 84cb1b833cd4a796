import { Refusal } from '../Refusal.js';
import { isRecord, misfit } from '../forms.js';
import { accounts } from './accounts.js';
import { chats } from './chats.js';
import { cities } from './cities.js';
import { clubs } from './clubs.js';
import { friends } from './friends.js';
import { groupChats } from './groupChats.js';
import { notifications } from './notifications.js';
import { pushes } from './pushes.js';
import { rewards } from './rewards.js';

/**
 * Everything that the game can ask, by name. A call tells
 *   takes          the form of each member of its payload
 *   answer         what it does, from the context {townhall, records, caller, userid} and the payload
 *   replies        the event that brings what `answer` returns; calls without it answer by themselves or not at all
 *   byClerk        it needs only the records, so a clerk answers it in another thread: the answer may take long
 *   fetchesCity    its answer holds the player's whole city
 *   bringsCity     its payload holds the player's whole city
 *   beforeLogin    it needs no account
 *   malformed      the type of the error that a payload of another form gets
 */
export const calls = new Map(
    Object.entries({
        ...accounts,
        ...cities,
        ...friends,
        ...chats,
        ...clubs,
        ...groupChats,
        ...notifications,
        ...pushes,
        ...rewards,
    }).map(([name, call]) => [name, { name, ...call }]),
);

export function findCall(name) {
    const call = calls.get(name);
    if (!call) throw new Refusal('UnknownCall', 'There is no such call.');
    return call;
}

export function checkPayload({ takes, malformed = 'InvalidData' }, payload) {
    const wrong = isRecord(payload) ? misfit(takes, payload) : 'payload';
    if (wrong) throw new Refusal(malformed, `${wrong} is missing or not as expected`, wrong);
}
