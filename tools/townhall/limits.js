import { Allowance, Allowances } from './Allowance.js';

// How much everybody may ask of the town hall: so much at once, then so much by the second. In bytes, where nothing else
// is said; cities have up to 8 MB.

/** A message, unpacked: before the login, then, and one that brings a city. */
export const kLongestOfStrangers = 1e5;
export const kLongestCall = 3e5;
export const kLongestMessage = 10e6;
/** Of a message: the game sends 4 kB in each. A shorter one costs as much memory and time, and counts as much. */
export const kShortestPart = 2000;

/** For a connection without an account. A game only says "register" and "login" there. */
export const strangerLimits = () => ({
    held: 1e6,
    messages: new Allowance(100, 1),
    received: new Allowance(1e5, 1e3),
    sent: new Allowance(1e6, 1e4),
});

/** For the connection of a player. */
export const playerLimits = () => ({
    /** Memory. Who asks for much and reads nothing loses the connection. */
    held: 25e6,
    messages: new Allowance(1000, 40),
    received: new Allowance(24e6, 1e6),
    sent: new Allowance(1e7, 1e6),
});

/** For each account, however often it connects. */
export const accountLimits = () => ({
    /** What stays on the disk. More of it counts for the address. */
    kept: new Allowances(3e5, 0.3),
    /** Long answers that are packed before they are sent. More of them go out as they are. */
    packed: new Allowances(10, 1 / 10),
    /** Wrong codes. */
    guesses: new Allowances(20, 1 / 60),
});

/** For each address, so that new accounts don't help. Mobile networks put thousands of players behind one. */
export const addressLimits = () => ({
    accounts: new Allowances(5000, 1 / 20),
    kept: new Allowances(2e9, 25e3),
    /** What stays on the disk while that is nearly full. */
    keptAtLast: new Allowances(5e7, 1e3),
    guesses: new Allowances(400, 1 / 3),
});
