/*
 * Turns a stretch of thinking into a label that gives its whole seconds, with vaguer words for a
 * length that is missing or very short.
 */
import IconBulbFilled from '@tabler/icons-react-native/IconBulbFilled';

import { counted } from '@/foundation/counted';
import { number, text } from '@/foundation/readers';

import { stepKind, type Raw } from './step-kind';

export function thoughtLabel(durationMs: number): string {
  const seconds = Math.round(durationMs / 1000);
  // Rounding comes first: 499 ms becomes 0 and gets the vague words, while 500 ms becomes 1
  // second.
  return seconds > 0 ? `Thought for ${counted(seconds, 'second')}` : 'Thought it over';
}

export const thought = stepKind({
  read: (raw: Raw) => ({ durationMs: number(raw.durationMs) ?? 0, text: text(raw.text) }),
  glyph: { sf: 'lightbulb.fill', fallback: IconBulbFilled },
  doing: 'Thinking',
  done: ({ durationMs }) => thoughtLabel(durationMs),
  told: ({ pending }) => (pending ? undefined : 'Thought'),
  all: () => 'Thought it over',
  runs: true,
  isLight: true,
});
