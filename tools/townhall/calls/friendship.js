export const kMostFriends = 1000;
/** Stands for a friend who came by himself: both see each other listed, but only one has wished for it. */
export const kUnasked = 'unasked';

/** Whether the player wants this friend, and not only the other way round. */
export function hasChosen(records, userid, other) {
    const friendship = records.get('friend', userid, other);
    return friendship !== undefined && friendship !== kUnasked;
}

/** Friendship holds both ways. */
export function makeFriends(put, one, other) {
    put(['friend', one, other], true);
    put(['friend', other, one], true);
}
