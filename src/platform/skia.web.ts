import type { loadSkia as phone } from './skia';

export const loadSkia = (() => {
  throw new Error('The browser draws without the canvas.');
}) satisfies typeof phone;
