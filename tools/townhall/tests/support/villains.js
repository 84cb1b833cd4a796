import { randomBytes } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { Worker, isMainThread, workerData } from 'node:worker_threads';

import { Player, cityOf, saveOf } from './townhall.js';

const kPause = 50;
const kPatience = 5000;
const kMany = 200;

const times = (count, work) => Array.from({ length: count }, (_, i) => work(i));
const largeSave = saveOf(cityOf({ houses: ['x'.repeat(5.9e6)] }));
const longestRecord = {
    ...{ name: 'n'.repeat(190), imageUrl: 'i'.repeat(790), status: 's'.repeat(590) },
    socialInfo: { fb: { uname: 'u'.repeat(190), image: 'i'.repeat(790) } },
};

/** What somebody may do who knows the town hall's address. */
const villainies = {
    'asks without end': (player) => times(3000, () => player.say('getCurrentTime')),
    'sends large cities that pack small': async (player) => {
        for (;;) await player.ask('pushState', largeSave, 'statePushed');
    },
    'fetches a large city without end': async (player) => {
        await player.ask('pushState', largeSave, 'statePushed');
        for (;;) await player.ask('pullState', {}, 'state');
    },
    'asks for hundreds of the longest records': async (player) => {
        const city = cityOf();
        Object.assign(city.gameController.player, longestRecord);
        await player.push(city);
        const { list } = await player.ask('getRndPlayers', { number: 100 }, 'rndPlayers');
        const question = { userids: list.map(({ userid }) => userid), filter: ['gameController.player'] };
        for (;;) await player.ask('getPlayersStates', question, 'playersStates');
    },
    'reads nothing': async (player) => {
        await player.push(cityOf({ houses: [randomBytes(3e6).toString('base64')] }));
        player.stopReading();
        times(kMany, () => player.say('pullState'));
    },
    'begins messages and ends none': (player) => {
        times(9, () => player.line.send('x'.repeat(1e6), { fin: false, compress: true }));
    },
    'speaks nonsense': (player) => {
        times(kMany, (i) => player.socket.emit(`call ${i}\n`, { length: { valueOf: 1, toString: 1 } }));
        player.socket.io.engine.write('0/room,');
    },
    'comes and goes': (player) => player.line.terminate(),
};

/** So many of them in a thread of their own, one kind after the other, until `leave` is called or time is up. */
export function sendVillains({ url }, count, seconds) {
    const worker = new Worker(fileURLToPath(import.meta.url), { workerData: { url, count, seconds } });
    return { leave: () => worker.terminate() };
}

async function misbehave(townhall, doTheirWorst, end) {
    while (performance.now() < end) {
        try {
            const player = await Player.newcomer(townhall);
            // Until the connection is cut, but not for ever.
            Promise.resolve(doTheirWorst(player)).catch(() => {});
            await Promise.race([player.whenGone(), sleep(kPatience)]);
            player.line.terminate();
        } catch {
            // Nobody is let in just now.
        }
        await sleep(kPause);
    }
}

if (!isMainThread) {
    const { count, seconds, ...townhall } = workerData;
    const end = performance.now() + seconds * 1000;
    const kinds = Object.values(villainies);
    times(count, (i) => misbehave(townhall, kinds[i % kinds.length], end));
}
