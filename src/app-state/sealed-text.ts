import { createStore } from '@/foundation/store';

/** Opens a sealed text with the key of its thread. A plain text comes back as it is. */
type OpenText = (key: Uint8Array, text: string) => string;

/** The ciphers of the locked threads stand here once they are loaded. Without them no key can be held either. */
export const sealedTextOpener = createStore<{ open: OpenText } | null>(null);
