import { parentPort, workerData } from 'node:worker_threads';

import { Records } from './Records.js';
import { Refusal } from './Refusal.js';
import { checkPayload, findCall } from './calls/calls.js';
import { letterOf, readPayload } from './letters.js';
import { housesIn, saveForVisitors } from './saves.js';

// The thread of a clerk: see Clerks.js.

const { folder, salt } = workerData;
const records = new Records(folder);
const services = {
    answer({ userid, name, message }) {
        const call = findCall(name);
        const payload = readPayload(Buffer.from(message.buffer));
        checkPayload(call, payload);
        const write = (answer) => letterOf(call.replies, answer);
        const answer = call.answer({ records, salt, userid }, payload);
        return answer instanceof Promise ? answer.then(write) : write(answer);
    },
    show: (userid) => {
        const data = saveForVisitors(records.save(userid) ?? '');
        return data && letterOf('friendState', { userid, data });
    },
    findHouses: (userid) => housesIn(records.save(userid) ?? ''),
};

async function serve({ id, service, wish }) {
    // Else this thread might still see the records as they were before.
    records.refresh();
    try {
        const answer = await services[service](wish);
        // Long letters have their memory for themselves, so they needn't be copied.
        const hasOwnMemory = answer instanceof Uint8Array && answer.length === answer.buffer.byteLength;
        parentPort.postMessage({ id, answer }, hasOwnMemory ? [answer.buffer] : []);
    } catch (error) {
        const { message, type, property } = error;
        const refusal = error instanceof Refusal && { type, message, property };
        parentPort.postMessage({ id, refusal, fault: `${error.stack}` });
    }
}

parentPort.on('message', async (order) => {
    if (order !== 'close') return serve(order);
    await records.close();
    process.exit(); // ends this thread only
});
