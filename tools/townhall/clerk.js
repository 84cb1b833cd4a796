import { parentPort, workerData } from 'node:worker_threads';

import { Records } from './Records.js';
import { Refusal } from './Refusal.js';
import { letterOf } from './letters.js';
import { housesIn, keepSave, saveForVisitors } from './saves.js';

// The thread of a clerk: see Clerks.js.

const records = new Records(workerData.folder);
const services = {
    keep: (save) => keepSave(records, workerData.salt, save),
    show: (userid) => {
        const data = saveForVisitors(records.save(userid) ?? '');
        return data && letterOf('friendState', { userid, data });
    },
    findHouses: (userid) => housesIn(records.save(userid) ?? ''),
};

async function serve({ id, service, wish }) {
    try {
        parentPort.postMessage({ id, answer: await services[service](wish) });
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
