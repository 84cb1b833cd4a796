// How long 200 players wait for the game server's answers while 16 clients do their worst.
import { setTimeout as sleep } from 'node:timers/promises';

import { Player, cityOf, openTownhall, saveOf } from '../tools/townhall/tests/support/townhall.js';
import { sendVillains } from '../tools/townhall/tests/support/villains.js';

const kPlayers = 200;
const kVillains = 16;
const kSeconds = 20;
const kSecondsBetweenCalls = 5;

const townhall = await openTownhall({ options: ['--quiet'] });
const save = saveOf(cityOf({ houses: Array(1000).fill({ id: 'small_cafe_1', fun: 7 }) }));
const waits = [];

/** What a game says now and then. It saves every two minutes. */
const calls = [
    ['getCurrentTime', {}, 'currentTime'],
    ['getFriends', {}, 'friends'],
    ['getNotifications', {}, 'notifications'],
    ['getChats', {}, 'chats'],
];
const callOf = (i) => (i % 24 === 0 ? ['pushState', save, 'statePushed'] : calls[i % calls.length]);

async function play(player, number, end) {
    await sleep(Math.random() * kSecondsBetweenCalls * 1000);
    for (let i = number; performance.now() < end; ++i) {
        const start = performance.now();
        await player.ask(...callOf(i));
        waits.push(performance.now() - start);
        await sleep(kSecondsBetweenCalls * 1000);
    }
}

try {
    const players = [];
    while (players.length < kPlayers) players.push(await Player.newcomer(townhall));
    const villains = sendVillains(townhall, kVillains, kSeconds);
    const end = performance.now() + kSeconds * 1000;
    await Promise.all(players.map((player, i) => play(player, i, end)));
    await villains.leave();
    waits.sort((a, b) => a - b);
    console.log(
        `townhall_wait_among_villains_p99 ${waits[Math.ceil(waits.length * 0.99) - 1].toFixed(0)} ms`,
    );
} finally {
    await townhall.remove();
}
process.exit(0);
