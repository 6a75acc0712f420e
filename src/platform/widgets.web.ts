import type { loadWidgetKit as phone } from './widgets';

export const loadWidgetKit = (() => {
  throw new Error('A browser has no widgets.');
}) satisfies typeof phone;
