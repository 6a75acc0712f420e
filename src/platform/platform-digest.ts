import { requireOptionalNativeModule } from 'expo';

interface CryptoModule {
  digest?: (algorithm: string, output: Uint8Array, input: Uint8Array) => void;
}

const crypto = requireOptionalNativeModule<CryptoModule>('ExpoCrypto');

/** Writes the SHA-256 digest of `input` into `output`. Absent where the phone has no digest of its own. */
export const platformDigest: ((output: Uint8Array, input: Uint8Array) => void) | undefined = crypto?.digest
  ? (output, input) => crypto.digest?.('SHA-256', output, input)
  : undefined;
