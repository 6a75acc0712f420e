import type { MouseEvent } from 'react';
import { View, type ViewProps } from 'react-native';

import type { FieldFrame as phone } from './field-frame';

function keepFocus(event: MouseEvent) {
  if (!(event.target instanceof HTMLTextAreaElement)) event.preventDefault();
}

export const FieldFrame = (({ focusField, ...view }) => {
  // Buttons keep their clicks to themselves.
  const handlers = { onMouseDown: keepFocus, onClick: focusField } as unknown as ViewProps;
  return <View {...view} {...handlers} />;
}) satisfies typeof phone;
