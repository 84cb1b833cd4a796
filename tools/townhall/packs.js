import { createReadStream } from 'node:fs';
import { join } from 'node:path';

/** Answers a web request for "/packs/NAME.zip" with that file of the folder, and all others with 404. */
export function sendPack(folder, request, response) {
    const name = /^\/packs\/(\w+\.zip)$/.exec(request.url)?.[1];
    if (!folder || !name) return response.writeHead(404).end();
    const file = createReadStream(join(folder, name));
    file.once('open', () => response.writeHead(200, { 'Content-Type': 'application/zip' }));
    file.once('error', () => (response.headersSent ? response.destroy() : response.writeHead(404).end()));
    file.pipe(response);
}
