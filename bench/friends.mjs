// What visits and friends cost a player. The town hall lies on this machine.
import { spawnSync } from 'node:child_process';

import { openTownhall } from '../tools/townhall/tests/support/townhall.js';

const townhall = await openTownhall({ options: ['--quiet'] });
try {
    const program = process.env.MEASURE_FRIENDS ?? 'build/release/bench/measure_friends';
    spawnSync(program, [townhall.url], { stdio: 'inherit' });
} finally {
    await townhall.remove();
}
process.exit(0);
