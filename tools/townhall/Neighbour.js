import { createHash } from 'node:crypto';

import { enter } from './calls/clubs.js';
import { keepCity, readSave, writeSave } from './saves.js';
import { now } from './time.js';

const kSecondsToAnswer = 1.5;
const kHousesOfAParade = 6;
const kFunForAHouse = 120;

const pick = (list) => list[Math.floor(Math.random() * list.length)];
const idFor = (what) => createHash('md5').update(what).digest('hex').slice(0, 24);

/**
 * Somebody who lives here, so that a new player has whom to visit and to talk to. Neighbours call the
 * town hall like any player; neighbours/ tells who they are.
 */
export class Neighbour {
    constructor(townhall, description) {
        this._townhall = townhall;
        this.description = description;
        this.userid = idFor(`neighbour ${description.id}`);
        this.clubid = description.club && idFor(`club ${description.id}`);
        // Neighbours always listen to the chat of their own club.
        this.openClub = this.clubid;
        this.welcomes = description.welcomes ?? false;
        this._plans = new Set();
    }

    /** Brings account, town and club to what the description says today. */
    async moveIn(town) {
        const { userid, clubid, description, _townhall: townhall } = this;
        const { id, name, gender, club, scores = [] } = description;
        const city = furnish(structuredClone(town), this);
        const save = writeSave(city);
        const checksum = townhall.checksumOf(save);
        // Without a secret nobody can log in as a neighbour.
        const account = { secrets: [], code: id, since: 0, networks: networksOf(userid, description) };
        await townhall.records.change((change) => {
            change.put(['account', userid], account);
            change.put(['interest', userid], { gender });
            keepCity(change, userid, { city, save, checksum });
            scores.forEach((score, chapter) => change.put(['score', userid, chapter + 1], score));
            if (!club) return;
            change.put(['club', clubid], { ownerid: userid, ...club });
            enter(change, clubid, userid);
        });
    }

    /** What the town hall tells. */
    tell(event, payload) {
        if (event === 'chatMessage') this._answerChat(payload);
        if (event === 'groupChatMessage') this._soon(() => this._say('postGroupChat', this.clubid));
    }

    /** A notification has come. */
    notice({ id, type, originid }) {
        this._soon(async () => {
            if (type === 'RequestParade') await this._leadParade(originid);
            if (type === 'AddedAsResident') {
                await this._notify(originid, 'AddedAsResidentReply', { sameAnswer: Math.random() < 0.5 });
            }
            await this._call('dismissNotifications', { ids: [id] });
        });
    }

    /** Drops all plans. */
    rest() {
        for (const plan of this._plans) clearTimeout(plan);
    }

    _answerChat({ chatid, data }) {
        this._soon(async () => {
            if (data?.clubid) await this._call('joinClub', { clubid: data.clubid });
            await this._say('sendChatMessage', chatid);
        });
    }

    /** A few of the player's houses will have more fun at the next visit home. */
    async _leadParade(userid) {
        const city = readSave(this._townhall.records.save(userid) ?? '');
        const houses = (city?.gameController.mapobjects ?? []).filter(({ __id }) =>
            /\.(Building|Venue)$/.test(__id),
        );
        if (houses.length === 0) return;
        const visited = Array.from({ length: kHousesOfAParade }, () => pick(houses));
        const transfer = [...new Set(visited)].map(({ pos }) => ({
            fun: kFunForAHouse,
            cellpos: [pos.x, pos.y],
        }));
        await this._notify(userid, 'LaunchedFriendParade', transfer);
    }

    _say(call, chatid) {
        return this._call(call, { chatid, message: pick(this.description.says) });
    }

    _notify(receiverid, type, payload) {
        return this._call('postNotification', { type, receiverid, payload: JSON.stringify(payload) });
    }

    _call(name, payload) {
        return this._townhall.answer(this, name, payload);
    }

    _soon(work) {
        const plan = setTimeout(async () => {
            this._plans.delete(plan);
            try {
                await work();
            } catch (refusal) {
                this._townhall.log.note(this.description.name, `gives up: ${refusal.message}`);
            }
        }, kSecondsToAnswer * 1000);
        this._plans.add(plan);
    }
}

/** Their faces come with the game. */
const networksOf = (userid, { id, name }) => ({
    fb: { uid: userid, uname: name, image: `ui/friends/neighbours/${id}.png` },
});

/** Puts the mayor and the club into the town. */
function furnish(city, { userid, clubid, description }) {
    const { name, gender, mood, status, level, avatar, colors, club } = description;
    Object.assign(city.gameController.player, {
        ...{ name, gender, mood, status, level },
        avatarConfig: avatar,
        avatarColors: colors,
        socialInfo: networksOf(userid, description),
    });
    for (const structure of city.gameController.mapobjects) {
        const isBillboard = structure.__id.endsWith('.Billboard');
        if (isBillboard) Object.assign(structure, { clubid, style: club.billboard });
    }
    city.timestamp = now();
    return city;
}
