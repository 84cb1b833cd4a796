import { Worker, isMainThread, workerData } from 'node:worker_threads';
import { fileURLToPath } from 'node:url';

import { Player } from './townhall.js';

/** Clients in a thread of their own that look at the same city again and again, until `leave` is called. */
export function sendVisitors({ url }, count, userid) {
    const worker = new Worker(fileURLToPath(import.meta.url), { workerData: { url, count, userid } });
    return { leave: () => worker.terminate() };
}

async function visit({ url, userid }) {
    const visitor = await Player.newcomer({ url });
    for (;;) {
        visitor.say('getFriendState', { userid });
        await visitor.hearText('friendState');
    }
}

if (!isMainThread) for (let i = 0; i < workerData.count; ++i) visit(workerData);
