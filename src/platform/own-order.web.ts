import type { ownOrder as phone } from './own-order';

export const ownOrder = { unicodeBidi: 'plaintext' } as typeof phone;
