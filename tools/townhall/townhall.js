import { existsSync, mkdirSync, openSync, readFileSync, readdirSync, rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';

import { Log } from './Log.js';
import { Records } from './Records.js';
import { Townhall } from './Townhall.js';
import { Trouble } from './Trouble.js';

const kHere = fileURLToPath(new URL('.', import.meta.url));
const kHelp = `Options:
  --port N         where it listens, 8000 by default; 0 takes any free port
  --host ADDRESS   who may reach it: only this machine (127.0.0.1) by default
  --data DIR       where it keeps everything, build/run/townhall by default
  --tables FILE    what the build made of the game's data, build/release/townhall.json by default
  --packs DIR      hands out the packs of pictures in there, as /packs/NAME.zip
  --trusting       takes purchases and names on social networks at their word: for playing on your own machine
  --while PID      closes when this process has ended and nobody is connected
  --quiet          does not tell what is said
  --control FILE   takes wishes for trouble on this socket; Trouble.js lists them
  --wish "LINE"    such a wish from the start; may stand more than once
`;

function readOptions() {
    const text = (byDefault) => ({ type: 'string', default: byDefault });
    const options = {
        port: text('8000'),
        host: text('127.0.0.1'),
        data: text(`${kHere}../../build/run/townhall`),
        tables: text(`${kHere}../../build/release/townhall.json`),
        packs: { type: 'string' },
        trusting: { type: 'boolean' },
        while: { type: 'string' },
        quiet: { type: 'boolean' },
        control: { type: 'string' },
        wish: { type: 'string', multiple: true, default: [] },
        help: { type: 'boolean' },
    };
    try {
        return parseArgs({ options }).values;
    } catch (error) {
        console.error(`${error.message}\n${kHelp}`);
        process.exit(2);
    }
}

const readJson = (file) => JSON.parse(readFileSync(file, 'utf8'));

function readNeighbours() {
    const folder = `${kHere}neighbours/`;
    return readdirSync(folder).map((file) => ({ id: file.replace('.json', ''), ...readJson(folder + file) }));
}

/** Where none can be made, as in /proc, `recursive` would try for ever. */
function makeFolder(folder) {
    if (existsSync(folder)) return;
    makeFolder(dirname(folder));
    mkdirSync(folder, { mode: 0o700 });
}

/**
 * Keeps other town halls out of the folder until what this returns is closed. They ask at a socket: nobody answers there
 * once the process has ended, also by a kill.
 */
async function claim(folder) {
    // Written so, its path is never too long for a socket.
    const path = `/proc/self/fd/${openSync(folder)}/open`;
    const isTaken = await new Promise((resolve) =>
        connect(path)
            .once('connect', () => resolve(true))
            .once('error', () => resolve(false)),
    );
    if (isTaken) throw new Error(`another one has ${folder} open.`);
    rmSync(path, { force: true });
    // On a full disk there is no room for it, and players who have a city are let in all the same.
    const claimed = createServer().on('error', () => {});
    return claimed.listen(path).unref();
}

async function main() {
    const options = readOptions();
    if (options.help) return console.log(kHelp);

    if (options.packs && !existsSync(options.packs)) throw new Error(`there is no folder ${options.packs}.`);
    makeFolder(options.data);
    const claimed = await claim(options.data);
    const trouble = new Trouble();
    const townhall = new Townhall({
        records: new Records(options.data),
        tables: readJson(options.tables),
        neighbours: readNeighbours(),
        trouble,
        log: new Log(options.quiet ? undefined : console.log),
        packs: options.packs,
        trusting: options.trusting,
    });
    for (const line of options.wish) console.log(`wish: ${await trouble.wish(line)}`);
    if (options.control) await trouble.listen(options.control);

    const port = await townhall.open(Number(options.port), options.host);
    console.log(`The town hall is open on ws://${options.host}:${port}`);

    const close = async () => {
        claimed.close();
        await townhall.close();
        process.exit(0);
    };
    process.once('SIGINT', close).once('SIGTERM', close);
    if (!options.while) return;
    const watch = setInterval(() => {
        // A second game may have found this town hall open.
        if (isRunning(Number(options.while)) || townhall.gate.connections.size > 0) return;
        clearInterval(watch);
        close();
    }, 300);
}

function isRunning(pid) {
    try {
        return process.kill(pid, 0); // sends nothing, only looks
    } catch {
        return false;
    }
}

try {
    await main();
} catch (error) {
    console.error(`The town hall cannot open: ${error.message}`);
    process.exit(1);
}
