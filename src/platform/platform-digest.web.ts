/** A browser's digest answers later, which is of no use to a loop of a million of them. */
export const platformDigest: ((output: Uint8Array, input: Uint8Array) => void) | undefined = undefined;
