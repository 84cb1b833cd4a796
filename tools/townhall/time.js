/** Seconds, as everywhere between the game and its server. */
export const now = () => Date.now() / 1000;
