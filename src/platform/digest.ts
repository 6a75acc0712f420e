import { CryptoDigestAlgorithm, digest } from 'expo-crypto';

/** The SHA-256 digest, made by the system. A browser offers it on safe pages only. */
export const sha256Of = async (bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array<ArrayBuffer>> =>
  new Uint8Array(await digest(CryptoDigestAlgorithm.SHA256, bytes));
