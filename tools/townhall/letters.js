// A whole city has several MB. To pack it for the line takes as long as to answer a hundred players, so clerks do that
// beside the thread that answers all: what they hand over goes out as it is.

/** An event with its payload, as socket.io writes it on the line. */
export const letterOf = (event, payload) =>
    Buffer.from(`42${JSON.stringify([event, JSON.stringify(payload)])}`);

/** Sends a letter; the same one may go to many. */
export function sendLetter(socket, letter) {
    const header = Buffer.alloc(10);
    header[0] = 0x81; // a whole text message
    header[1] = 127; // its length follows in 8 bytes
    header.writeBigUInt64BE(BigInt(letter.length), 2);
    socket.conn.write(letter, { wsPreEncodedFrame: [header, letter] });
}
