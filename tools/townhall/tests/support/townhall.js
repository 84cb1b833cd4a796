import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { createInterface } from 'node:readline';
import { setTimeout as sleep } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';

import { io } from 'socket.io-client';

const kHere = fileURLToPath(new URL('../..', import.meta.url));
export const kTables = process.env.TOWNHALL_TABLES ?? `${kHere}../../build/release/townhall.json`;
const kPatience = 30_000; // other programs may need the machine, too

export const tables = JSON.parse(readFileSync(kTables, 'utf8'));
export const checksumOf = (text) =>
    createHash('md5')
        .update(text + tables.salt)
        .digest('hex');

/**
 * A town hall in a process of its own, with an empty memory unless it gets the folder of another one. Its disk is
 * full when a file reaches `largestFile` KB.
 */
export async function openTownhall({
    data = mkdtempSync(`${tmpdir()}/townhall-`),
    options = [],
    largestFile = 'unlimited',
} = {}) {
    const control = `${data}/control`;
    const args = ['--port', '0', '--data', data, '--tables', kTables, '--control', control, ...options];
    const start = `ulimit -f ${largestFile}; trap '' XFSZ; exec node "$0" "$@"`;
    const process = spawn('bash', ['-c', start, `${kHere}townhall.js`, ...args], {
        stdio: ['ignore', 'pipe', 'inherit'],
    });
    const said = [];
    const lines = createInterface({ input: process.stdout });
    lines.on('line', (line) => said.push(line));
    const url = await new Promise((resolve, reject) => {
        process.once('exit', () => reject(new Error('The town hall did not open.')));
        lines.on('line', (line) => line.includes(' is open on ') && resolve(line.split(' is open on ')[1]));
    });

    const end = async (signal) => {
        if (process.exitCode === null && process.signalCode === null) {
            process.kill(signal);
            await once(process, 'exit');
        }
        return process.exitCode;
    };
    return {
        url,
        data,
        said,
        pid: process.pid,
        close: () => end('SIGTERM'),
        kill: () => end('SIGKILL'),
        async remove() {
            await end('SIGTERM');
            rmSync(data, { recursive: true, force: true });
        },
        /** Lets something go wrong; see Trouble.js. */
        async wish(line) {
            const socket = connect(control);
            socket.write(`${line}\n`);
            const [answer] = await once(createInterface({ input: socket }), 'line');
            socket.destroy();
            return answer;
        },
    };
}

/** Waits for what another process will bring about. */
export async function until(isSo) {
    for (const start = performance.now(); !(await isSo());) {
        if (performance.now() - start > kPatience) throw new Error(`in vain: ${isSo}`);
        await sleep(20);
    }
}

/** The game's side of a connection. With an `address` it comes from there, through a proxy. */
export class Player {
    constructor({ url, address }) {
        this._heard = [];
        this._waiting = [];
        const extraHeaders = address && { 'X-Forwarded-For': address };
        const options = { transports: ['websocket'], reconnection: false, forceNew: true, extraHeaders };
        this.socket = io(url, options);
        this.socket.onAny((event, text) => {
            const waiting = this._waiting.findIndex((wish) => wish.event === event);
            if (waiting < 0) this._heard.push({ event, text });
            else this._waiting.splice(waiting, 1)[0].resolve(text);
        });
        this.socket.on('disconnect', () => {
            for (const { event, reject } of this._waiting.splice(0))
                reject(new Error(`gone before ${event} came`));
        });
    }

    static async connected(townhall) {
        const player = new Player(townhall);
        await once(player.socket, 'connect');
        return player;
    }

    /** Somebody new, logged in. */
    static async newcomer(townhall) {
        const player = await Player.connected(townhall);
        player.credentials = await player.ask(
            'register',
            { deviceid: 'a phone', platform: 'ios' },
            'credentials',
        );
        player.loggedIn = await player.ask('login', player.credentials, 'loggedIn');
        return player;
    }

    get userid() {
        return this.credentials.userid;
    }

    say(call, payload = {}) {
        this.socket.emit(call, JSON.stringify(payload));
    }

    /** The payload of the next event of this name, or of one that came already. */
    async hear(event) {
        return JSON.parse(await this.hearText(event));
    }

    async hearText(event) {
        const heard = this._heard.findIndex((one) => one.event === event);
        if (heard >= 0) return this._heard.splice(heard, 1)[0].text;
        return new Promise((resolve, reject) => {
            setTimeout(() => reject(new Error(`${event} never came`)), kPatience).unref();
            this._waiting.push({ event, resolve, reject });
        });
    }

    has(event) {
        return this._heard.some((one) => one.event === event);
    }

    ask(call, payload, event) {
        this.say(call, payload);
        return this.hear(event);
    }

    async push(city) {
        const save = saveOf(city);
        await this.ask('pushState', save, 'statePushed');
        return save;
    }

    /** What carries the protocol. */
    get line() {
        return this.socket.io.engine.transport.ws;
    }

    /** Bytes that no client would send. */
    write(bytes) {
        this.line._socket.write(bytes);
    }

    /** The line stays open, but nothing of what comes is taken any more. */
    stopReading() {
        this.line.pause();
    }

    /** Resolves when all that was said before is on the other side. */
    async leave() {
        const { line } = this;
        this.socket.disconnect();
        await once(line, 'close');
    }

    async whenGone() {
        if (!this.socket.connected) return;
        await new Promise((resolve, reject) => {
            setTimeout(() => reject(new Error('still connected')), kPatience).unref();
            this.socket.once('disconnect', resolve);
        });
    }
}

/** A small city as the game saves it. */
export const cityOf = ({ timestamp = 1000, level = 3, name = 'Mira', houses = [] } = {}) => ({
    gameController: {
        __id: 'class vandrel.game.GameController',
        player: { __id: 'class vandrel.game.player.Player', name, level },
        mapobjects: houses,
    },
    achievements: {},
    timestamp,
});

/** The same as the game sends it. */
export function saveOf(city) {
    const data = Buffer.from(JSON.stringify(city)).toString('base64');
    return { data, checksum: checksumOf(data) };
}
