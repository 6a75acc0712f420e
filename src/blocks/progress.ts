import { clamp } from '@/foundation/clamp';

import { attr } from './attributes';
import { interpolate } from './expressions/interpolate';
import { numberIn } from './expressions/read-values';
import type { BlockScope } from './scope';
import type { UiElement } from './ui-node';

/** How far a progress element is, from 0 to 100, and how it says so. */
export function progressOf({ attrs }: UiElement, scope: BlockScope, waiting = false): { share: number; words: string } {
  const whole = numberIn(attrs.get('max'), scope) ?? 100;
  const amount = numberIn(attrs.get('value'), scope) ?? 0;
  const share = whole > 0 ? clamp((amount / whole) * 100, 0, 100) : 0;
  const caption = attr(attrs, 'caption', 'text');
  return { share, words: caption === undefined ? `${Math.round(share)}%` : interpolate(caption, scope, { waiting }) };
}
