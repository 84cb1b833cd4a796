/** Copies what a town hall keeps, also while it is open: copy.js FOLDER COPY */
import { existsSync, mkdirSync } from 'node:fs';

import { open } from 'lmdb';

const [folder, copy] = process.argv.slice(2);
if (!copy) {
    console.error('usage: copy.js FOLDER COPY');
    process.exit(2);
}
try {
    const path = `${folder}/townhall.mdb`;
    if (!existsSync(path)) throw new Error(`${folder} is no town hall's folder.`); // `open` would make it one
    const file = open({ path, readOnly: true });
    // Never over an older copy, and like the town hall's own folder for nobody else on this machine.
    mkdirSync(copy, { mode: 0o700 });
    await file.backup(`${copy}/townhall.mdb`);
} catch (error) {
    console.error(`There is no copy: ${error.message}`);
    process.exitCode = 1;
}
