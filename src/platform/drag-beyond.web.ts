import type { PointerEvent } from 'react';
import type { ViewProps } from 'react-native';

import type { dragBeyond as phone } from './drag-beyond';

/** In browsers a pan gesture leaves out the first step beyond its view, which a quick drag may end with. */
export const dragBeyond = ((follow) => {
  const handlers = {
    onPointerMove({ buttons, clientX, currentTarget }: PointerEvent) {
      if (buttons === 0) return;
      const { left, right } = currentTarget.getBoundingClientRect();
      if (clientX < left || clientX > right) follow(clientX - left);
    },
  };
  return handlers as unknown as ViewProps;
}) satisfies typeof phone;
