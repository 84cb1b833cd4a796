import { createHash } from 'node:crypto';

import { clubsOf, enter } from './calls/clubs.js';
import { addMessage } from './calls/chats.js';
import { keepCity, writeSave } from './saves.js';
import { now } from './time.js';

const kSecondsToAnswer = 1.5;
const kHousesOfAParade = 8;
const kFunForAHouse = 120;
/** So long the game keeps a guest from leading the next parade here. */
const kSecondsBetweenParades = 24 * 3600;

export const pick = (list) => list[Math.floor(Math.random() * list.length)];
const idFor = (what) => createHash('md5').update(what).digest('hex').slice(0, 24);
const useridOf = (id) => idFor(`neighbour ${id}`);
const clubidOf = (id) => idFor(`club ${id}`);
const wordsOf = (text) =>
    ` ${
        text
            .toLowerCase()
            .match(/\p{L}+/gu)
            ?.join(' ') ?? ''
    } `;

/**
 * Somebody who lives here, so that a new player has whom to visit and to talk to. Neighbours call the
 * town hall like any player; neighbours/ tells who they are and what they say.
 */
export class Neighbour {
    constructor(townhall, description) {
        this._townhall = townhall;
        this.description = description;
        this.userid = useridOf(description.id);
        this.clubid = description.club && clubidOf(description.id);
        this.welcomes = description.welcomes ?? false;
        this._plans = new Set();
        /** For whom a parade is being planned. */
        this._hosts = new Set();
        this._unsaid = new Map();
    }

    /** Brings account, town and club to what the description says today. */
    async moveIn(town, neighbours) {
        const { userid, clubid, description, _townhall: townhall } = this;
        const { id, gender, club, clubChat = [], isInClubsOf = [], scores = [] } = description;
        const city = furnish(structuredClone(town), this, neighbours);
        const save = writeSave(city);
        const checksum = townhall.checksumOf(save);
        // Without a secret nobody can log in as a neighbour.
        const account = {
            secrets: [],
            code: id,
            since: 0,
            networks: networksOf(description),
            isNeighbour: true,
        };
        const { records } = townhall;
        await records.change((change) => {
            change.put(['account', userid], account);
            change.put(['interest', userid], { gender });
            keepCity(change, userid, { city, save, checksum });
            scores.forEach((score, chapter) => change.put(['score', userid, chapter + 1], score));
            // An older town hall has listed whatever clubs they had joined.
            for (const one of clubsOf(records, userid)) change.remove(['clubOf', userid, one]);
            for (const owner of isInClubsOf) enter(change, clubidOf(owner), userid);
            if (!club) return;
            change.put(['club', clubid], { ownerid: userid, ...club });
            enter(change, clubid, userid);
            if (records.newest(1, Infinity, 'message', clubid).length > 0) return;
            for (const [sender, message] of clubChat) {
                addMessage(change, records, clubid, { senderid: useridOf(sender), message });
            }
        });
    }

    /** What the town hall tells. */
    tell(event, { chatid, message, data }) {
        if (event !== 'chatMessage') return;
        this._soon(async () => {
            if (data?.clubid) await this._call('joinClub', { clubid: data.clubid });
            const answer = data?.clubid ? this._line('joinsClub') : this._answerTo(message);
            await this._call('sendChatMessage', { chatid, message: answer });
        });
    }

    /** A notification has come. */
    notice({ id, type, originid, payload }) {
        this._soon(async () => {
            if (type === 'AddedAsResidentReply') {
                const line = JSON.parse(payload)?.sameAnswer === true ? 'agrees' : 'differs';
                await this._write(originid, this._line(line));
            }
            if (type === 'RequestParade') await this.leadParade(originid);
            if (type === 'LaunchedFriendParade') {
                const { records } = this._townhall;
                await records.change(({ put }) => put(['paradeBy', originid, this.userid], now()));
                await this._write(originid, this._line('thanksForParade'));
            }
            if (type === 'AddedAsResident') {
                await this._notify(originid, 'AddedAsResidentReply', { sameAnswer: Math.random() < 0.5 });
            }
            await this._call('dismissNotifications', { ids: [id] });
        });
    }

    speakInClub(clubid) {
        const message = this._line(clubid === this.clubid ? 'saysInClub' : 'says');
        this._soon(() => this._call('postGroupChat', { chatid: clubid, message }));
    }

    // What neighbours also do unasked, to a friend. Each tells whether there was anything to do.

    /** A few houses in a row will have more fun at the friend's next way home. */
    async leadParade(userid) {
        if (this._hosts.has(userid) || this._hasNoteWaiting(userid, 'LaunchedFriendParade')) return false;
        // Each plan has a clerk read a whole city: whoever asks again and again would keep them busy for hours.
        this._hosts.add(userid);
        const houses = await this._townhall.clerks
            .findHouses(userid)
            .finally(() => this._hosts.delete(userid));
        if (houses.length === 0) return false;
        const [startX, startY] = pick(houses);
        const distance = ([x, y]) => Math.hypot(x - startX, y - startY);
        const visited = houses.sort((a, b) => distance(a) - distance(b)).slice(0, kHousesOfAParade);
        const transfer = visited.map((cellpos) => ({ fun: kFunForAHouse, cellpos }));
        await this._notify(userid, 'LaunchedFriendParade', transfer);
        this._soon(() => this._write(userid, this._line('hasLedParade')));
        return true;
    }

    async askForParade(userid) {
        if (this._hasNoteWaiting(userid, 'RequestParade')) return false;
        const last = this._townhall.records.get('paradeBy', userid, this.userid) ?? 0;
        if (now() - last < kSecondsBetweenParades) return false;
        await this._notify(userid, 'RequestParade', ['RequestParade']);
        await this._write(userid, this._line('asksForParade'));
        return true;
    }

    /** Into one of the neighbour's houses. */
    async inviteAsResident(userid) {
        if (this._hasNoteWaiting(userid, 'AddedAsResident')) return false;
        await this._notify(userid, 'AddedAsResident', this.description.quiz);
        return true;
    }

    async inviteToClub(userid) {
        const { clubid, description, _townhall: townhall } = this;
        if (!clubid || townhall.records.get('member', clubid, userid)) return false;
        await this._write(userid, description.clubInvitation, {
            clubid,
            clubName: description.club.name,
            billboardStyle: description.club.billboard.styleIndex,
            inviterId: this.userid,
            inviterName: description.name,
        });
        return true;
    }

    /** Nobody is written to who has not read the last message. */
    async writeFirst(userid) {
        if (this._townhall.records.get('chatWith', userid, this.userid)?.unread > 0) return false;
        await this._write(userid, this._line('writes'));
        return true;
    }

    /** Drops all plans. */
    rest() {
        for (const plan of this._plans) clearTimeout(plan);
    }

    _answerTo(message) {
        const words = wordsOf(message);
        const topic = this.description.answers.find(({ to }) =>
            to.some((word) => words.includes(` ${word} `)),
        );
        return topic ? this._next(topic.says) : this._line('says');
    }

    _line(kind) {
        return this._next(this.description[kind]);
    }

    /** One of the lines, but none a second time before all others have been said. */
    _next(lines) {
        if (!this._unsaid.get(lines)?.length) this._unsaid.set(lines, [...lines]);
        const unsaid = this._unsaid.get(lines);
        return unsaid.splice(Math.floor(Math.random() * unsaid.length), 1)[0];
    }

    _hasNoteWaiting(userid, type) {
        const waiting = this._townhall.records.list('notification', userid);
        return waiting.some(([, note]) => note.type === type && note.originid === this.userid);
    }

    async _write(userid, message, data) {
        await this._call('openChat', { receiverid: userid });
        const { chatid } = this._townhall.records.get('chatWith', this.userid, userid);
        await this._call('sendChatMessage', { chatid, message, data });
    }

    _notify(receiverid, type, payload) {
        return this._call('postNotification', { type, receiverid, payload: JSON.stringify(payload) });
    }

    _call(name, payload) {
        return this._townhall.answer(this, name, payload);
    }

    _soon(work) {
        const seconds = kSecondsToAnswer * (1 + Math.random());
        const plan = setTimeout(async () => {
            this._plans.delete(plan);
            try {
                await work();
            } catch (refusal) {
                this._townhall.log.note(this.description.name, `gives up: ${refusal.message}`);
            }
        }, seconds * 1000);
        this._plans.add(plan);
    }
}

/** Their faces come with the game. */
const networksOf = ({ id, name }) => ({
    fb: { uid: useridOf(id), uname: name, image: `ui/friends/neighbours/${id}.png` },
});

const playerOf = (description) => {
    const { name, gender, mood, status, level, avatar, colors } = description;
    const socialInfo = networksOf(description);
    return { name, gender, mood, status, level, avatarConfig: avatar, avatarColors: colors, socialInfo };
};

/** Puts the mayor and the club into the town, and the other neighbours into its houses. */
function furnish(city, { userid, clubid, description }, neighbours) {
    const others = neighbours.filter((neighbour) => neighbour.userid !== userid);
    const friends = Object.fromEntries(others.map((other) => [other.userid, playerOf(other.description)]));
    Object.assign(city.gameController.player, playerOf(description), { friendManager: { friends } });
    const moving = others.map((other) => other.userid);
    for (const structure of city.gameController.mapobjects) {
        if (structure.__id.endsWith('.Billboard')) {
            Object.assign(structure, { clubid, style: description.club.billboard });
        }
        if (/^\w+_living_house_/.test(structure.id) && moving.length > 0) structure.friendId = moving.pop();
    }
    city.timestamp = now();
    return city;
}
