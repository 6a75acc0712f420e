import type { mayBePasted as phone } from './pasted-text';

export const mayBePasted = ((event) =>
  (event.nativeEvent as unknown as InputEvent).inputType === 'insertFromPaste') satisfies typeof phone;
