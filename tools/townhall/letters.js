// A whole city has several MB. To pack it for the line takes as long as to answer a hundred players, so clerks do that
// beside the thread that answers all: what they hand over goes out as it is.

/** An event with its payload, as socket.io writes it on the line. */
export const letterOf = (event, payload) =>
    Buffer.from(`42${JSON.stringify([event, JSON.stringify(payload)])}`);

const kWholeText = 0x81;

/** How a WebSocket message of this length begins. Clients refuse a length that takes more bytes than it needs. */
function headerOf(length) {
    if (length < 126) return Buffer.from([kWholeText, length]);
    const isShort = length < 65536;
    const header = Buffer.alloc(isShort ? 4 : 10);
    header[0] = kWholeText;
    header[1] = isShort ? 126 : 127;
    if (isShort) header.writeUInt16BE(length, 2);
    else header.writeBigUInt64BE(BigInt(length), 2);
    return header;
}

/** Sends a letter; the same one may go to many. */
export function sendLetter(socket, letter) {
    socket.conn.write(letter, { wsPreEncodedFrame: [headerOf(letter.length), letter] });
}
