import type { CaptionView } from './caption-track';

/** The word that is being spoken and its neighbours. */
export function plainWords({ words, focus, present }: CaptionView): string {
  if (!present || focus < 0) return '';
  const at = Math.round(focus);
  return words
    .slice(Math.max(0, at - 1), at + 2)
    .map(({ text, tight }, place) => (place === 0 || tight ? text : ` ${text}`))
    .join('');
}
