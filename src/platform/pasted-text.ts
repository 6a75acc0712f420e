import type { TextInputChangeEvent } from 'react-native';

/** Whether a text may have changed by pasting. Phones don't tell what changed it. */
export const mayBePasted = (_event: TextInputChangeEvent): boolean => true;
