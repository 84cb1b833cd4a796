/** Why a call is not carried out. Its sender reads it as an "error" event. */
export class Refusal extends Error {
    constructor(type, message, property) {
        super(message);
        this.type = type;
        this.property = property;
    }
}
