import type { TextStyle } from 'react-native';

import type { growsWithText as phone } from './grows-with-text';

// Where a browser doesn't know this yet, the text scrolls in the field's least height.
export const growsWithText = { fieldSizing: 'content' } as TextStyle satisfies typeof phone;
