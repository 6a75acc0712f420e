import type { MouseEvent } from 'react';
import type { TextProps } from 'react-native';

import type { wordLink as phone } from './word-link';

/** Browsers would drag the link away when its words are to be marked. */
const keepInPlace = (link: unknown) => {
  if (link) (link as HTMLElement).draggable = false;
};

export const wordLink = ((address, open) => {
  const link = {
    href: address,
    hrefAttrs: { rel: 'noopener' },
    ref: keepInPlace,
    onPress: open,
    onClick(event: MouseEvent) {
      event.stopPropagation();
      // The browser's own ways to a new tab.
      if (address && (event.ctrlKey || event.metaKey || event.shiftKey)) return;
      event.preventDefault();
      // Letting go of the mouse after marking words inside is a click, too. One made by a key has no count.
      const marked = event.detail > 0 ? getSelection() : null;
      const hasMarked = marked?.isCollapsed === false && marked.containsNode(event.currentTarget as Node, true);
      if (!hasMarked) open();
    },
  };
  return link as TextProps;
}) satisfies typeof phone;
