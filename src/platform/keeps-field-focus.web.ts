import type { MouseEvent } from 'react';

import { focusedField } from './focused-field';
import type { keepsFieldFocus as phone } from './keeps-field-focus';

export const keepsFieldFocus = {
  onMouseDown: (event: MouseEvent) => void (focusedField.get() && event.preventDefault()),
} as typeof phone;
