import { Neighbour, pick } from './Neighbour.js';
import { now } from './time.js';

const kMinute = 60;
const kHour = 60 * kMinute;

/** The tutorial ends before it. */
const kFirstLevel = 4;
const kPauses = [3 * kMinute, 6 * kMinute];
const kAway = 2 * kHour;
const kClubFallsSilent = 10 * kMinute;

/** What neighbours do unasked, and how long the same one waits before doing it to the same friend again. */
const kDeeds = {
    writeFirst: 2 * kHour,
    leadParade: 8 * kHour,
    askForParade: 20 * kHour,
    inviteAsResident: 96 * kHour,
    inviteToClub: Infinity,
};

/** All neighbours, and when they seek the company of players: now and then, and one at a time. */
export class Neighbourhood {
    constructor(townhall, descriptions) {
        this._townhall = townhall;
        this._neighbours = descriptions.map((description) => new Neighbour(townhall, description));
        this._plans = new Map();
    }

    [Symbol.iterator]() {
        return this._neighbours.values();
    }

    has(userid) {
        return this._neighbours.some((neighbour) => neighbour.userid === userid);
    }

    async moveIn(towns) {
        const { records, log } = this._townhall;
        for (const neighbour of this._neighbours) {
            try {
                await neighbour.moveIn(towns[neighbour.description.id], this._neighbours);
            } catch (error) {
                // On a full disk whoever lives here already stays as before.
                if (!records.get('account', neighbour.userid)) throw error;
                log.fault('moving in', error);
            }
        }
    }

    rest() {
        for (const plan of this._plans.values()) clearTimeout(plan);
        for (const neighbour of this._neighbours) neighbour.rest();
    }

    /** A player has come. After a while away there has been a parade, or somebody waits for one. */
    async welcome(userid) {
        this._plan(userid);
        await this._meet(userid, async (seen) => {
            if (now() - seen > kAway) await this.seekCompany(userid, ['leadParade', 'askForParade']);
        });
    }

    /** One neighbour does one of these, if it is time for any. An impatient one neither waits nor holds back. */
    async seekCompany(userid, deeds = Object.keys(kDeeds), isImpatient = false) {
        const diary = this._diaryOf(userid);
        const ideas = this._friendsOf(userid)
            .flatMap((neighbour) =>
                deeds.map((deed) => ({ neighbour, deed, name: `${neighbour.description.id} ${deed}` })),
            )
            .filter(
                ({ name, deed }) => isImpatient || !(name in diary) || now() - diary[name] > kDeeds[deed],
            );
        while (ideas.length > 0) {
            const [{ neighbour, deed, name }] = ideas.splice(Math.floor(Math.random() * ideas.length), 1);
            if (await neighbour[deed](userid)) return this._note(userid, name);
        }
    }

    /** Somebody has spoken in a club: a neighbour who is in it answers, and sometimes one more. */
    hearClub(clubid, userid) {
        const isPlayer = !this.has(userid);
        if (isPlayer || Math.random() < 0.3) this._speakInClub(clubid, userid);
    }

    /** A player listens. */
    joinClubChat(clubid) {
        const [[last] = [0]] = this._townhall.records.newest(1, Infinity, 'message', clubid);
        if (now() - last > kClubFallsSilent) this._speakInClub(clubid);
    }

    _speakInClub(clubid, formerSpeaker) {
        const { records } = this._townhall;
        const others = this._neighbours.filter(
            ({ userid }) => userid !== formerSpeaker && records.get('member', clubid, userid),
        );
        if (others.length > 0) pick(others).speakInClub(clubid);
    }

    _plan(userid) {
        clearTimeout(this._plans.get(userid));
        const [shortest, longest] = kPauses;
        const pause = shortest + Math.random() * (longest - shortest);
        const plan = setTimeout(async () => {
            this._plans.delete(userid);
            if (!this._townhall.present(userid)) return;
            this._plan(userid);
            await this._meet(userid, () => this.seekCompany(userid));
        }, pause * 1000);
        this._plans.set(userid, plan);
    }

    /** Tells the work when the player was last seen. Who is still in the tutorial is left in peace. */
    async _meet(userid, work) {
        if (!(this._townhall.records.get('city', userid)?.level >= kFirstLevel)) return;
        try {
            await work(await this._note(userid, 'seen'));
        } catch (error) {
            this._townhall.log.note(userid, `has no company: ${error.message}`);
        }
    }

    /** When neighbours did what to this player, and when the player was last seen here. */
    _diaryOf(userid) {
        return this._townhall.records.get('neighbourly', userid) ?? {};
    }

    /** Writes the time into the diary, and tells what stood there; 0 if nothing did. */
    _note(userid, name) {
        return this._townhall.records.change(({ put }) => {
            const diary = this._diaryOf(userid);
            put(['neighbourly', userid], { ...diary, [name]: now() });
            return diary[name] ?? 0;
        });
    }

    _friendsOf(userid) {
        const { records } = this._townhall;
        return this._neighbours.filter((neighbour) => records.get('friend', userid, neighbour.userid));
    }
}
