import type { placeCaret as phone } from './place-caret';

export const placeCaret = ((field, caret) =>
  (field as unknown as HTMLTextAreaElement).setSelectionRange(caret, caret)) satisfies typeof phone;
