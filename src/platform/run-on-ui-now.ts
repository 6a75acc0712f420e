import { runOnUISync } from 'react-native-worklets';

/** Does a piece of work on the UI thread and waits for it, so that what is drawn next finds it done. */
export const runOnUINow = <Args extends unknown[]>(work: (...args: Args) => void, ...args: Args): void =>
  runOnUISync(work, ...args);
