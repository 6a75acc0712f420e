import type { TextQuestion } from '@/controls/text-prompt';
import { openLink } from '@/foundation/open-link';

import { toHref } from './to-href';

export interface TypedLink {
  href: string;
  /** As the person typed it. */
  text: string;
}

interface Options {
  ask: (question: TextQuestion) => void;
  /** The link at the cursor, null without one. */
  present: string | null;
  onApply: (link: TypedLink) => void;
  onRemove: () => void;
}

/** Asks for a link, and again when what was typed is none. */
export function promptLink(options: Options, typed?: string): void {
  const { ask, present, onApply, onRemove } = options;
  const apply = (value: string) => {
    const text = value.trim();
    const href = toHref(text);
    if (href) onApply({ href, text });
    else if (text) promptLink(options, text);
  };
  ask({
    title: 'Link',
    message: typed === undefined ? undefined : "That doesn't look like a link.",
    value: typed ?? present ?? '',
    keyboard: 'url',
    buttons: [
      { text: 'Cancel', style: 'cancel' },
      ...(present === null ? [] : [{ text: 'Remove', style: 'destructive', onPress: onRemove } as const]),
      ...(present ? [{ text: 'Open link', onPress: () => openLink(present) }] : []),
      { text: 'Apply', isPreferred: true, onPress: apply },
    ],
  });
}
