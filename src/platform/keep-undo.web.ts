import type * as phone from './keep-undo';

/** React notes each value as the default one as well, at which the browser begins another step to undo. */
export const keepUndo = ((field) => {
  if (!(field instanceof HTMLTextAreaElement) || Object.hasOwn(field, 'defaultValue')) return;
  Object.defineProperty(field, 'defaultValue', { get: () => field.value, set() {} });
}) satisfies typeof phone.keepUndo;
