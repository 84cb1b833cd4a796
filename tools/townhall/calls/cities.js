import { Refusal } from '../Refusal.js';
import { isRecord, listOf, text } from '../forms.js';
import { now } from '../time.js';

const kLongestSave = 8e6;
const kPlayerPath = 'gameController.player';

/** The city in a save as the game writes it; undefined when it holds none. */
export function readSave(save) {
    try {
        const city = JSON.parse(Buffer.from(save, 'base64').toString());
        const { player, mapobjects } = city.gameController;
        return isRecord(player) && Array.isArray(mapobjects) ? city : undefined;
    } catch {
        return undefined;
    }
}

export const writeSave = (city) => Buffer.from(JSON.stringify(city)).toString('base64');

/** Keeps a city, and beside it the little that is asked for often. */
export function keepCity({ put, putSave }, userid, { city, save, checksum }) {
    // Friends' records hold those of their friends: passed on, they would grow without end.
    const { friendManager, ...player } = city.gameController.player;
    put(['city', userid], { checksum, updated: now(), timestamp: city.timestamp, level: player.level });
    put(['player', userid], player);
    putSave(userid, save);
}

/** What the pushed save says about itself, not when it came: the game compares it with its own save. */
export function signatureOf(records, userid) {
    const kept = records.get('city', userid);
    return kept && { timestamp: kept.timestamp, level: kept.level, checksum: kept.checksum };
}

export const cities = {
    pushState: {
        takes: { data: text(kLongestSave), checksum: text() },
        replies: 'statePushed',
        async answer({ townhall, records, userid }, { data: save, checksum }) {
            // A damaged save must not take the place of a good one.
            if (townhall.checksumOf(save) !== checksum)
                throw new Refusal('InvalidState', 'The checksum differs.');
            const city = readSave(save);
            if (!city) throw new Refusal('InvalidState', 'This is no city.', 'data');
            await records.change((change) => keepCity(change, userid, { city, save, checksum }));
            return { checksum };
        },
    },

    pullState: {
        takes: {},
        replies: 'state',
        answer({ records, userid }) {
            const kept = records.get('city', userid);
            if (!kept) throw new Refusal('NoState', 'No city was ever saved here.');
            return { data: records.save(userid), updated_at: kept.updated, checksum: kept.checksum };
        },
    },

    getFriendState: {
        takes: { userid: text() },
        replies: 'friendState',
        answer({ records }, { userid }) {
            const data = records.save(userid);
            if (!data) throw new Refusal('NoState', 'This player has no city yet.', 'userid');
            return { userid, data };
        },
    },

    getPlayersStates: {
        takes: { userids: listOf(text(), 200), filter: listOf(text()) },
        replies: 'playersStates',
        // The game waits for exactly the players it named, so those without a city get an empty record.
        answer({ records }, { userids, filter }) {
            const partOf = (userid) => {
                const player = records.get('player', userid) ?? {};
                return writeSave(filter.includes(kPlayerPath) ? { gameController: { player } } : {});
            };
            return Object.fromEntries(userids.map((userid) => [userid, { userid, data: partOf(userid) }]));
        },
    },
};
