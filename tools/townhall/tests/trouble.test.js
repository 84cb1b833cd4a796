import assert from 'node:assert/strict';
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import { tmpdir } from 'node:os';
import { after, before, test } from 'node:test';
import { fileURLToPath } from 'node:url';

import { WebSocketServer } from 'ws';

import { Player, kTables, openTownhall } from './support/townhall.js';

let townhall;
before(async () => (townhall = await openTownhall({ options: ['--wish', 'refuse register TooEarly'] })));
after(() => townhall.remove());

test('a town hall that cannot open says why in a line', () => {
    const { port } = new URL(townhall.url);
    const program = fileURLToPath(new URL('../townhall.js', import.meta.url));
    const data = mkdtempSync(`${tmpdir()}/townhall-`);
    const options = ['--port', port, '--data', data, '--tables', kTables, '--wish', 'allow kept 1e9'];
    const { status, stdout, stderr } = spawnSync(process.execPath, [program, ...options], {
        encoding: 'utf8',
    });
    assert.equal(status, 1);
    assert.match(stdout, /^wish: done$/m);
    assert.match(stderr, /^The town hall cannot open: .*EADDRINUSE.*\n$/);
    rmSync(data, { recursive: true });

    for (const [options, why] of [
        [['--data', '/proc/town'], /^The town hall cannot open: .*\n$/],
        [['--data', townhall.data], /^The town hall cannot open: another one has .* open\.\n$/],
        [['--data', data, '--packs', '/proc/town'], /^The town hall cannot open: there is no folder .*\n$/],
    ]) {
        const refused = spawnSync(process.execPath, [program, ...options], { timeout: 20_000 });
        assert.match(`${refused.stderr}`, why);
        assert.equal(refused.status, 1);
    }
});

test('./play knows the town hall from other programs that may have its port', async (t) => {
    const steps = fileURLToPath(new URL('../../setup/steps.sh', import.meta.url));
    // Whoever hangs up at once has done so when the question comes.
    const look = 'source "$0"; exec 3<>"/dev/tcp/127.0.0.1/$1"; sleep 0.1; greets_like_townhall || exit 1';
    const isTownhall = async (port) => {
        const [status] = await once(spawn('bash', ['-c', look, steps, port], { stdio: 'ignore' }), 'exit');
        assert.notEqual(status, null, './play lives on');
        return status === 0;
    };
    assert.ok(await isTownhall(new URL(townhall.url).port));

    const web = createServer((_, response) => response.end('{"sid":"townhall"}'));
    t.after(() => web.close());
    await once(web.listen(0, '127.0.0.1'), 'listening');
    assert.ok(!(await isTownhall(web.address().port)));
    const sockets = new WebSocketServer({ server: web });
    sockets.on('connection', (socket) => socket.send('0{"sid":"another"}'));
    assert.ok(!(await isTownhall(web.address().port)));
    web.on('connection', (socket) => socket.destroy());
    assert.ok(!(await isTownhall(web.address().port)));
});

test('what tests wish for goes wrong, once or until they end it', async () => {
    const early = await Player.connected(townhall);
    assert.equal((await early.ask('register', { deviceid: 'a', platform: 'ios' }, 'error')).type, 'TooEarly');

    const player = await Player.newcomer(townhall);
    const wish = async (line) => assert.equal(await townhall.wish(line), 'done');
    const askTime = () => player.ask('getCurrentTime', {}, 'currentTime');

    await wish('refuse login InvalidCreds');
    assert.equal((await player.ask('login', player.credentials, 'error')).type, 'InvalidCreds');
    await player.ask('login', player.credentials, 'loggedIn');

    await wish('drop currentTime');
    player.say('getCurrentTime');
    await player.ask('getFriends', {}, 'friends');
    assert.ok(!player.has('currentTime'));

    await wish('replace currentTime {"date_ts": "noon"');
    player.say('getCurrentTime');
    assert.equal(await player.hearText('currentTime'), '{"date_ts": "noon"');

    await wish('delay currentTime 0.3');
    const start = performance.now();
    await askTime();
    assert.ok(performance.now() - start > 290);
    await wish('delay currentTime 0');
    await askTime();

    await wish(`send ${player.userid} showMessage {"message": "Hello"}`);
    assert.deepEqual(await player.hear('showMessage'), { message: 'Hello' });
    await wish(`kick ${player.userid}`);
    await player.hear('loggedInOtherDevice');
    assert.equal((await player.ask('getFriends', {}, 'error')).type, 'NotLoggedIn');

    await player.ask('login', player.credentials, 'loggedIn');
    assert.match(await townhall.wish(`neighbour ${player.userid} juggle`), /^failed/);
    await wish('cut everybody');
    await player.whenGone();
    assert.match(await townhall.wish('explode'), /^not understood/);
});
