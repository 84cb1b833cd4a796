// What the game server costs a player with a large city, and how many players one of it bears.
//
// How many connected players, each saving a city of 3 MB every two minutes, one town hall bears: 99 of 100 saves are
// confirmed within half a second. Each number of players is tried for a few seconds, the last one once more while 20
// clients look at a large city all the time.
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { setTimeout as sleep } from 'node:timers/promises';

import { Player, checksumOf, cityOf, openTownhall } from '../tools/townhall/tests/support/townhall.js';
import { sendVisitors } from '../tools/townhall/tests/support/visitors.js';

const kSeconds = 10;
const kSecondsBetweenSaves = 120;
const kPatience = 500;
const kVisitors = 20;
const kPlayers = [200, 300, 400, 500, 600, 800, 1000, 1300, 1600, 2000];

/** Houses as the game writes them, until the text that is sent has 3 MB. */
function largeSave() {
    const house = (i) => ({
        __id: 'class vandrel.game.map.structures.Venue',
        id: `small_cafe_${1 + (i % 3)}`,
        pos: { x: i % 180, y: Math.floor(i / 180) },
        ...{ variation: 1, rotation: 1, fun: i / 7, funTimer: i / 11, working: true, coins: i / 13 },
    });
    const houses = Array.from({ length: 10460 }, (_, i) => house(i));
    return Buffer.from(JSON.stringify(cityOf({ houses }))).toString('base64');
}

/** Processor time that a process has used, in ms. */
function usedBy(pid) {
    const fields = readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ')[1].split(' ');
    return (Number(fields[11]) + Number(fields[12])) * 10;
}

async function connect(townhall, players, wanted, configChecksum) {
    while (players.length < wanted) {
        const player = await Player.connected(townhall);
        const credentials = await player.ask(
            'register',
            { deviceid: 'bench', platform: 'ios' },
            'credentials',
        );
        await player.ask('login', { ...credentials, configChecksum }, 'loggedIn');
        player.credentials = credentials;
        players.push(player);
    }
}

/** The time of each save, in ms, sorted. They begin evenly spread, whether or not earlier ones are confirmed. */
async function saveAll(players, save) {
    const times = [];
    const count = Math.round((players.length * kSeconds) / kSecondsBetweenSaves);
    const start = performance.now();
    const saving = Array.from({ length: count }, async (_, i) => {
        const due = start + (i * kSeconds * 1000) / count;
        await sleep(due - performance.now());
        await players[i].ask('pushState', save, 'statePushed');
        times.push(performance.now() - due);
    });
    await Promise.all(saving);
    return times.sort((a, b) => a - b);
}

/** What 99 of 100 stay below. */
const mostOf = (times) => times[Math.ceil(times.length * 0.99) - 1];

const townhall = await openTownhall({ options: ['--quiet'] });
try {
    spawnSync('build/release/bench/measure_server', [townhall.url], { stdio: 'inherit' });
    const data = largeSave();
    const save = { data, checksum: checksumOf(data) };
    const { loggedIn } = await Player.newcomer(townhall);
    const players = [];
    let best = { players: 0, p99: NaN, work: NaN };
    for (const wanted of kPlayers) {
        await connect(townhall, players, wanted, loggedIn.config.checksum);
        const before = usedBy(townhall.pid);
        const times = await saveAll(players, save);
        const work = (usedBy(townhall.pid) - before) / times.length;
        const p99 = mostOf(times);
        if (p99 > kPatience) break;
        best = { players: wanted, p99, work };
    }
    console.log(`townhall_players ${best.players} players`);
    console.log(`townhall_save_p99 ${best.p99.toFixed(0)} ms`);
    console.log(`townhall_work_per_save ${best.work.toFixed(1)} ms`);

    const visitors = sendVisitors(townhall, kVisitors, players[0].userid);
    await sleep(2000);
    const times = await saveAll(players.slice(0, best.players), save);
    await visitors.leave();
    console.log(`townhall_save_p99_with_visitors ${mostOf(times).toFixed(0)} ms`);
} finally {
    await townhall.remove();
}
process.exit(0);
