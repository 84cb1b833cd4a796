import assert from 'node:assert/strict';
import { mkdtempSync, readdirSync, readlinkSync, rmSync, truncateSync, writeFileSync } from 'node:fs';
import { get } from 'node:http';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { test } from 'node:test';

import { openTownhall, until } from './support/townhall.js';

/** The path goes out as it stands: `fetch` would tidy it up first. */
const ask = (url, path) =>
    new Promise((resolve, reject) => {
        const { hostname, port } = new URL(url);
        get({ hostname, port, path }, async (response) => {
            let body = '';
            for await (const part of response) body += part;
            resolve([response.statusCode, body]);
        }).on('error', reject);
    });

/** Leaves in the middle of the download. */
const breakOff = (url, path) =>
    new Promise((resolve) => {
        const { hostname, port } = new URL(url);
        const request = get({ hostname, port, path }, (response) => {
            response.once('data', () => resolve(request.destroy()));
        });
        request.on('error', () => {});
    });

function openFiles(pid) {
    const folder = `/proc/${pid}/fd`;
    return readdirSync(folder).flatMap((file) => {
        try {
            return [readlinkSync(`${folder}/${file}`)];
        } catch {
            return []; // closed meanwhile
        }
    });
}

test('packs are handed out, and no other file', async () => {
    const folder = mkdtempSync(`${tmpdir()}/packs-`);
    writeFileSync(`${folder}/pages_v4.zip`, 'pictures');
    writeFileSync(`${folder}.zip`, 'secret');
    const townhall = await openTownhall({ options: ['--packs', folder] });
    try {
        assert.deepEqual(await ask(townhall.url, '/packs/pages_v4.zip'), [200, 'pictures']);
        const beside = `${folder.split('/').pop()}.zip`;
        const others = [
            '/packs/pages_v5.zip',
            `/packs/../${beside}`,
            `/packs/..%2f${beside}`,
            '/packs/',
            '/',
        ];
        for (const path of others) {
            assert.deepEqual(await ask(townhall.url, path), [404, ''], path);
        }

        // One line gets one, however many it asks for at once.
        const { hostname, port } = new URL(townhall.url);
        const line = connect(port, hostname);
        line.write('GET /packs/pages_v4.zip HTTP/1.1\r\nHost: x\r\n\r\n'.repeat(100));
        let answers = '';
        for await (const part of line) answers += part;
        assert.equal(answers.split(' 200 OK').length - 1, 1);

        writeFileSync(`${folder}/large.zip`, '');
        truncateSync(`${folder}/large.zip`, 1e8);
        await breakOff(townhall.url, '/packs/large.zip');
        await until(() => !openFiles(townhall.pid).includes(`${folder}/large.zip`));
    } finally {
        await townhall.remove();
        rmSync(folder, { recursive: true });
        rmSync(`${folder}.zip`);
    }
});
