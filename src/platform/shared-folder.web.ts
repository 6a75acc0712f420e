import type { sharedFolder as phone } from './shared-folder';

export const sharedFolder = (() => {
  throw new Error('A page shares no folders.');
}) satisfies typeof phone;
