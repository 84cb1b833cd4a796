import { createHash } from 'node:crypto';

import { Refusal } from './Refusal.js';
import { anything, isRecord } from './forms.js';
import { now } from './time.js';

// What a save holds: the city as the game writes it, in base64.

/** What others see of a player, and of how many bytes: the game's own players need less, and friends keep it. */
const kPicture = 800;
const kSeen = {
    ...{ name: 200, imageUrl: kPicture, level: 20, mood: 50, status: 600 },
    ...{ avatarConfig: 800, avatarColors: 400 },
};
const kSeenOnNetworks = { uname: 200, image: kPicture };
const kMostFriendsSeen = 200;

/** Proves to the game that a text is whole: it knows the same salt. */
export const checksumOf = (text, salt) => createHash('md5').update(text).update(salt).digest('hex');

/** The city in a save; undefined when it holds none. */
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
    const { player } = city.gameController;
    const [timestamp, level] = [city.timestamp, player.level].map((value) =>
        Number.isFinite(value) ? value : undefined,
    );
    put(['city', userid], { checksum, updated: now(), timestamp, level, size: save.length });
    put(['player', userid], seenByOthers(player));
    putSave(userid, save);
}

/** Keeps what a player has sent. A damaged save must not take the place of a good one. */
export async function keepSave(records, salt, { userid, save, checksum }) {
    if (checksumOf(save, salt) !== checksum) throw new Refusal('InvalidState', 'The checksum differs.');
    const city = readSave(save);
    if (!city) throw new Refusal('InvalidState', 'This is no city.', 'data');
    await records.change((change) => keepCity(change, userid, { city, save, checksum }));
}

const pick = (longest, record) =>
    Object.fromEntries(
        Object.keys(longest)
            .filter((name) => Object.hasOwn(record, name) && anything(longest[name])(record[name]))
            .map((name) => [name, record[name]]),
    );

/** Who a player is, without purse, purchases and the numbers by which networks know people. */
export function seenByOthers(player) {
    const networks = isRecord(player.socialInfo) ? player.socialInfo : {};
    const known = ['fb', 'gc', 'gp'].filter((network) => isRecord(networks[network]));
    const socialInfo = known.map((network) => [network, pick(kSeenOnNetworks, networks[network])]);
    return { ...pick(kSeen, player), socialInfo: Object.fromEntries(socialInfo) };
}

/** The save of a city for those who come to visit: all that stands there, its mayor and the mayor's friends. */
export function saveForVisitors(save) {
    const city = readSave(save);
    if (!city) return undefined;
    const { player, book, ...town } = city.gameController;
    const friends = isRecord(player.friendManager?.friends)
        ? Object.entries(player.friendManager.friends)
        : [];
    const seenFriends = friends
        .filter(([, friend]) => isRecord(friend))
        .slice(0, kMostFriendsSeen)
        .map(([userid, friend]) => [userid, seenByOthers(friend)]);
    const host = { ...seenByOthers(player), friendManager: { friends: Object.fromEntries(seenFriends) } };
    return writeSave({ gameController: { ...town, player: host }, timestamp: city.timestamp });
}

/** The cells of all houses that hold fun. */
export function housesIn(save) {
    const structures = readSave(save)?.gameController.mapobjects ?? [];
    return structures
        .filter((one) => /\.(Building|Venue)$/.test(one?.__id) && !/^gray_/.test(one.id))
        .filter(({ pos }) => Number.isInteger(pos?.x) && Number.isInteger(pos?.y))
        .map(({ pos }) => [pos.x, pos.y]);
}
