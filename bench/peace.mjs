// How long players wait for the game server's answers, and for their saves, while others do their worst: first while
// nobody does, then during each attack that costs little, last for 200 players among 16 villains of all kinds. With names
// of attacks behind it, only these.
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { setTimeout as sleep } from 'node:timers/promises';

import { Player, cityOf, openTownhall, saveOf } from '../tools/townhall/tests/support/townhall.js';
import { attack, cheapAttacks, packedSave, sendVillains } from '../tools/townhall/tests/support/villains.js';

const kPlayers = 20;
const kSecondsOfAnAttack = 8;
const kPatience = 10_000;
/** In MB. The machine belongs to others, too: who takes more is ended. */
const kMostMemory = 4000;

/** What a game says now and then. */
const questions = [
    ['getCurrentTime', {}, 'currentTime'],
    ['getFriends', {}, 'friends'],
    ['getNotifications', {}, 'notifications'],
    ['getChats', {}, 'chats'],
];
const houses = (count) => Array(count).fill({ id: 'small_cafe_1', fun: 7 });
const largeCity = packedSave(cityOf({ houses: houses(40_000) }));

/** Asks again and again until the end. Tells how long each answer took, or how long it was waited for in vain. */
async function repeat(ask, pause, end) {
    const waits = [];
    await sleep(Math.random() * pause);
    for (let i = 0; performance.now() < end; ++i) {
        const start = performance.now();
        await Promise.race([ask(i).catch(() => sleep(kPatience)), sleep(kPatience)]);
        waits.push(performance.now() - start);
        await sleep(pause);
    }
    return waits;
}

/** What 99 of 100 stay below. */
const mostOf = (waits) => waits.sort((a, b) => a - b)[Math.ceil(waits.length * 0.99) - 1].toFixed(0);

const memoryOf = (pid) =>
    Number(/VmRSS:\s*(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))?.[1] ?? 0) / 1000;

/** Half of the players ask twenty times a second, the others save a large city every two. */
async function measureDuring(name, packs) {
    const townhall = await openTownhall({ options: ['--quiet', '--packs', packs] });
    let memory = 0;
    const watch = setInterval(() => {
        memory = Math.max(memory, memoryOf(townhall.pid));
        if (memory > kMostMemory) townhall.kill();
    }, 100);
    try {
        const from = (address) => ({ ...townhall, address });
        const players = [];
        while (players.length < kPlayers) {
            players.push(await Player.newcomer(from(`198.51.100.${players.length}`)));
        }
        const villains = name && attack(from('203.0.113.1'), name, kSecondsOfAnAttack);
        const end = performance.now() + kSecondsOfAnAttack * 1000;
        const repeatFor = async (some, ask, pause) =>
            (await Promise.all(some.map((player) => repeat((i) => ask(player, i), pause, end)))).flat();
        const save = (player) => {
            player.write(largeCity);
            return player.hear('statePushed');
        };
        const [waits, saves] = await Promise.all([
            repeatFor(players.slice(10), (player, i) => player.ask(...questions[i % questions.length]), 50),
            repeatFor(players.slice(0, 10), save, 2000),
        ]);
        await villains?.leave();
        const during = name?.replaceAll(' ', '_') ?? 'peace';
        console.log(`townhall_wait_p99_during_${during} ${mostOf(waits)} ms`);
        console.log(`townhall_save_p99_during_${during} ${mostOf(saves)} ms`);
        console.log(`townhall_memory_during_${during} ${memory.toFixed(0)} MB`);
    } finally {
        clearInterval(watch);
        await townhall.kill();
        await townhall.remove();
    }
}

/** Each player asks every 5 s, and saves every two minutes. */
async function measureAmongVillains() {
    const seconds = 20;
    const townhall = await openTownhall({ options: ['--quiet'] });
    const save = ['pushState', saveOf(cityOf({ houses: houses(1000) })), 'statePushed'];
    const players = [];
    while (players.length < 200) players.push(await Player.newcomer(townhall));
    const villains = sendVillains(townhall, 16, seconds);
    const end = performance.now() + seconds * 1000;
    const callOf = (i) => (i % 24 === 0 ? save : questions[i % questions.length]);
    const play = (player, number) => repeat((i) => player.ask(...callOf(number + i)), 5000, end);
    const waits = (await Promise.all(players.map(play))).flat();
    await villains.leave();
    console.log(`townhall_wait_among_villains_p99 ${mostOf(waits)} ms`);
    await townhall.remove();
}

const wanted = process.argv.slice(2);
const packs = mkdtempSync(`${tmpdir()}/packs-`);
writeFileSync(`${packs}/pack.zip`, 'x'.repeat(1e6));
try {
    await measureDuring(undefined, packs);
    for (const name of wanted.length ? wanted : Object.keys(cheapAttacks)) await measureDuring(name, packs);
    if (wanted.length === 0) await measureAmongVillains();
} finally {
    rmSync(packs, { recursive: true });
}
process.exit(0);
