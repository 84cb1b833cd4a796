/** Forms say what a value that a player sends must look like. Each is a function: does the value fit? */
export const text =
    (longestBytes = 100) =>
    (value) =>
        typeof value === 'string' && value !== '' && Buffer.byteLength(value) <= longestBytes;
/** What somebody says in a chat. The game cuts off what is longer, and shows nothing that can't be read. */
export const words = (value) => text(500)(value) && /[^\p{Z}\p{Cc}\p{Cf}]/u.test(value.slice(0, 50));
export const textOrNothing = (longestBytes) => (value) => value === '' || text(longestBytes)(value);
export const flag = (value) => typeof value === 'boolean';
export const number = (value) => Number.isFinite(value);
export const wholeNumber = (from, to) => (value) => Number.isInteger(value) && value >= from && value <= to;
export const oneOf =
    (...choices) =>
    (value) =>
        choices.includes(value);
export const listOf =
    (form, longest = 1000) =>
    (value) =>
        Array.isArray(value) && value.length <= longest && value.every(form);
export const record = (members) => (value) => isRecord(value) && misfit(members, value) === undefined;
export const anything = (longestBytes) => (value) => Buffer.byteLength(JSON.stringify(value)) <= longestBytes;
export const maybe = (form) => (value) => value === undefined || value === null || form(value);

export const isRecord = (value) => typeof value === 'object' && value !== null && !Array.isArray(value);

/** The name of the first member that does not fit its form; undefined when all do. */
export const misfit = (members, payload) =>
    Object.keys(members).find(
        (name) => !members[name](Object.hasOwn(payload, name) ? payload[name] : undefined),
    );
