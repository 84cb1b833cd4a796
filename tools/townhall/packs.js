import { createReadStream } from 'node:fs';
import { join } from 'node:path';
import { pipeline } from 'node:stream';

const kPatience = 60_000;

/** Answers a web request for "/packs/NAME.zip" with that file of the folder, and all others with 404. */
export function sendPack(folder, request, response) {
    const name = /^\/packs\/(\w+\.zip)$/.exec(request.url)?.[1];
    if (!folder || !name) return response.writeHead(404).end();
    const file = createReadStream(join(folder, name));
    file.once('error', () => response.headersSent || response.writeHead(404).end());
    file.once('open', () => {
        response.writeHead(200, { 'Content-Type': 'application/zip' });
        response.setTimeout(kPatience, () => response.destroy());
        // Closes the file also when the other side breaks off.
        pipeline(file, response, () => {});
    });
}
