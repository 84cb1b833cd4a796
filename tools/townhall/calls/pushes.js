import { number, oneOf, text } from '../forms.js';

const kDevicesReached = 10;
const kTexts = {
    1: (name) => `${name} has written to you`,
    2: (name) => `${name} wants to be your friend`,
    3: (name) => `${name} invites you to a club`,
};

/** There is no push service to hand it to, so the log tells what the friend's phones would show. */
function push({ townhall, records, userid }, { receiverid, type }) {
    if (!kTexts[type] || !records.get('friend', receiverid, userid)) return;
    const name = records.get('player', userid)?.name ?? 'Somebody';
    for (const [, { platform }] of records.list('device', receiverid)) {
        townhall.log.note(receiverid, `push on ${platform}: ${kTexts[type](name)}`);
    }
}

export const pushes = {
    registerRemoteNotification: {
        takes: { deviceid: text(200), platform: text(), token: text(1000) },
        async answer({ records, userid }, { deviceid, platform, token }) {
            await records.change(({ put, remove }) => {
                const others = records.list('device', userid).filter(([device]) => device !== deviceid);
                if (others.length >= kDevicesReached) remove(['device', userid, others[0][0]]);
                put(['device', userid, deviceid], { platform, token });
            });
        },
    },
    sendPushv1: { takes: { receiverid: text(), type: oneOf(1, 2, 3) }, answer: push },
    sendPush: { takes: { receiverid: text(), type: number }, answer: push },
};
