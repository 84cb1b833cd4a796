/** Tells the town hall that was opened with `--control FILE` what shall go wrong: wish.js FILE "WISH"... */
import { connect } from 'node:net';

const [file, ...wishes] = process.argv.slice(2);
if (wishes.length === 0) {
    console.error('usage: wish.js FILE "WISH"...; Trouble.js lists the wishes');
    process.exit(2);
}
const line = connect(file, () => line.end(wishes.map((wish) => `${wish}\n`).join('')));
line.pipe(process.stdout);
line.on('error', (error) => {
    console.error(`No town hall listens there: ${error.message}`);
    process.exitCode = 1;
});
