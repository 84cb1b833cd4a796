import { Refusal } from '../Refusal.js';
import { listOf, text } from '../forms.js';
import { keepSave, seenByOthers, writeSave } from '../saves.js';

const kLongestSave = 8e6;
const kPlayerPath = 'gameController.player';

/** What the pushed save says about itself, not when it came: the game compares it with its own save. */
export function signatureOf(records, userid) {
    const kept = records.get('city', userid);
    return kept && { timestamp: kept.timestamp, level: kept.level, checksum: kept.checksum };
}

export const cities = {
    pushState: {
        takes: { data: text(kLongestSave), checksum: text() },
        replies: 'statePushed',
        byClerk: true,
        bringsCity: true,
        async answer({ records, salt, userid }, { data: save, checksum }) {
            await keepSave(records, salt, { userid, save, checksum });
            return { checksum };
        },
    },

    pullState: {
        takes: {},
        replies: 'state',
        byClerk: true,
        fetchesCity: true,
        answer({ records, userid }) {
            const kept = records.get('city', userid);
            if (!kept) throw new Refusal('NoState', 'No city was ever saved here.');
            return { data: records.save(userid), updated_at: kept.updated, checksum: kept.checksum };
        },
    },

    getFriendState: {
        takes: { userid: text() },
        async answer({ townhall, caller }, { userid }) {
            const city = await townhall.clerks.show(userid, caller);
            if (!city) throw new Refusal('NoState', 'This player has no city yet.', 'userid');
            caller.reply('friendState', city);
        },
    },

    getPlayersStates: {
        takes: { userids: listOf(text(), 200), filter: listOf(text()) },
        replies: 'playersStates',
        byClerk: true,
        // The game waits for exactly the players it named, so those without a city get an empty record.
        answer({ records }, { userids, filter }) {
            const partOf = (userid) => {
                // An older town hall has kept whole players.
                const player = seenByOthers(records.get('player', userid) ?? {});
                return writeSave(filter.includes(kPlayerPath) ? { gameController: { player } } : {});
            };
            const asked = [...new Set(userids)];
            return Object.fromEntries(asked.map((userid) => [userid, { userid, data: partOf(userid) }]));
        },
    },
};
