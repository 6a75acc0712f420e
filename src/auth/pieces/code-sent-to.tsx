import { CODE_LENGTH } from '../input-checks';
import { Emphasis } from './auth-heading';

/** Says where a code went, as exactly as it is known. */
export function CodeSentTo({ destination, otherwise }: { destination?: string | null; otherwise: string }) {
  return (
    <>
      Enter the {CODE_LENGTH}-digit code sent to {destination ? <Emphasis>{destination}</Emphasis> : otherwise}.
    </>
  );
}
