import { createHash, randomBytes, randomInt, timingSafeEqual } from 'node:crypto';

import { newId } from '../Records.js';
import { Refusal } from '../Refusal.js';
import { flag, maybe, number, oneOf, text } from '../forms.js';
import { now } from '../time.js';
import { signatureOf } from './cities.js';
import { makeFriends } from './friendship.js';

export const kNetwork = oneOf('fb', 'gc', 'gp');
const kDevicesRemembered = 10;
const kSquaresInADegree = 10;
export const kSquaresAround = 360 * kSquaresInADegree;

/** Where exactly somebody is, nobody shall find out: the town hall knows squares of the map, counted from 0°. */
export const squareOf = (degrees) => Math.round(degrees * kSquaresInADegree);

// Secrets are long and random, so a fast digest keeps them as safe as a slow one would.
const digestOf = (secret) => createHash('sha256').update(secret).digest('base64');
const newSecret = () => randomBytes(24).toString('base64url');

function opens(account, secret) {
    const given = Buffer.from(digestOf(secret));
    return account?.secrets.some((known) => timingSafeEqual(Buffer.from(known), given)) ?? false;
}

/** What players read out when they need help. No letters that look like digits. */
function newCode() {
    const letters = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
    return Array.from({ length: 8 }, () => letters[randomInt(letters.length)]).join('');
}

/** Another secret for an account: each device has its own, and the oldest one gives way. */
function addSecret({ put }, records, userid) {
    const account = records.get('account', userid);
    const secret = newSecret();
    put(['account', userid], {
        ...account,
        secrets: [digestOf(secret), ...account.secrets].slice(0, kDevicesRemembered),
    });
    return secret;
}

function bindNetwork({ put, remove }, records, userid, { type, uid, uname }) {
    const former = records.get('network', type, uid);
    if (former && former !== userid) {
        const account = records.get('account', former);
        put(['account', former], { ...account, networks: { ...account.networks, [type]: undefined } });
    }
    const account = records.get('account', userid);
    // Who was here before must not be led to the account of who comes now.
    const before = account.networks[type]?.uid;
    if (before && before !== uid) remove(['network', type, before]);
    put(['account', userid], { ...account, networks: { ...account.networks, [type]: { uid, uname } } });
    put(['network', type, uid], userid);
}

export const accounts = {
    register: {
        beforeLogin: true,
        takes: { deviceid: text(200), platform: text() },
        replies: 'credentials',
        // The device's id is no proof of anything: whoever registers gets a new account.
        async answer({ townhall, records, caller }) {
            townhall.gate.register(caller);
            const userid = newId();
            const secret = newSecret();
            const account = { secrets: [digestOf(secret)], code: newCode(), since: now(), networks: {} };
            await records.change(({ put }) => {
                put(['account', userid], account);
                for (const neighbour of townhall.neighbours) {
                    if (!neighbour.welcomes) continue;
                    makeFriends(put, userid, neighbour.userid);
                }
            });
            return { userid, secret };
        },
    },

    login: {
        beforeLogin: true,
        malformed: 'InvalidLoginData',
        takes: {
            userid: text(),
            secret: text(),
            configChecksum: maybe(text()),
            stateChecksum: maybe(text()),
            isRelogin: maybe(flag),
        },
        replies: 'loggedIn',
        async answer({ townhall, records, caller }, { userid, secret, configChecksum }) {
            const account = records.get('account', userid);
            if (!opens(account, secret))
                throw new Refusal('InvalidCreds', 'No account has this id and secret.');
            // What another device has just sent belongs into the signature.
            await townhall.dismissFormer(userid, caller);
            townhall.admit(caller, userid);
            const { configuration } = townhall;
            return {
                userData: { userid, code: account.code },
                current_ts: now(),
                stateSignature: signatureOf(records, userid),
                config: configChecksum === configuration.checksum ? undefined : configuration,
            };
        },
    },

    logout: {
        beforeLogin: true,
        takes: {},
        replies: 'loggedOut',
        answer({ townhall, caller }) {
            townhall.dismiss(caller);
            return {};
        },
    },

    getCurrentTime: {
        beforeLogin: true,
        takes: {},
        replies: 'currentTime',
        answer: () => ({ date_ts: now() }),
    },

    connectSocnet: {
        takes: { type: kNetwork, uid: text(), uname: text(), force: maybe(flag) },
        async answer({ townhall, records, caller, userid }, { type, uid, uname, force = false }) {
            // Anybody can say any name. What isn't proved binds nobody, and nobody sees it.
            if (!townhall.trusting) return caller.tell('connectedSocnet', { force });
            const owner = records.get('network', type, uid);
            if (!owner || owner === userid || force) {
                await records.change((change) => bindNetwork(change, records, userid, { type, uid, uname }));
                caller.tell('connectedSocnet', { force });
                return;
            }
            const secret = await records.change((change) => addSecret(change, records, owner));
            const credentials = { userid: owner, secret };
            const stateSignature = signatureOf(records, owner);
            caller.tell('reloginSocnet', {
                ...credentials,
                type,
                uid,
                uname,
                force,
                stateSignature,
                credentials,
            });
        },
    },

    reportInterest: {
        takes: {
            gender: maybe(oneOf('female', 'male', 'their')),
            latitude: maybe(number),
            longitude: maybe(number),
        },
        async answer({ records, userid }, interest) {
            const roughly = (value) => (number(value) ? squareOf(value) / kSquaresInADegree : value);
            const told = Object.fromEntries(
                ['gender', 'latitude', 'longitude']
                    .filter((name) => name in interest)
                    .map((name) => [name, roughly(interest[name])]),
            );
            await records.change(({ put }) =>
                put(['interest', userid], { ...records.get('interest', userid), ...told }),
            );
        },
    },
};
