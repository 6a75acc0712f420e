/*
 * Cuts the items into stretches that each end with a steer card, then merges the code sessions
 * within each stretch. Other items keep their order, and the input is left unchanged.
 */
import type { PhaseOf } from '@/message/phases';

import type { CardItem, RenderItem } from './render-item';

const isSession = (item: RenderItem): item is CardItem & { phase: PhaseOf<'code'> } =>
  item.type === 'card' && item.phase.kind === 'code' && !item.phase.pull;

const isSteer = (item: RenderItem) => item.type === 'card' && item.phase.kind === 'steer';

/** Lets the code sessions between two messages of the person share the first one's card. */
export function groupSessions(items: readonly RenderItem[]): RenderItem[] {
  const grouped: RenderItem[] = [];
  for (let start = 0; start < items.length; ) {
    const steer = items.findIndex((item, index) => index >= start && isSteer(item));
    const end = steer < 0 ? items.length : steer + 1;
    grouped.push(...groupStretch(items.slice(start, end)));
    start = end;
  }
  return grouped;
}

function groupStretch(items: readonly RenderItem[]): readonly RenderItem[] {
  const sessions = items.filter(isSession);
  const [first] = sessions;
  // For A, text, B, steer, C this gives A with group [A, B], then text, steer and C. A lone
  // session gets no group.
  if (!first || sessions.length < 2) return items;
  const group = sessions.map(({ phase }) => phase);
  return items.filter((item) => item === first || !isSession(item)).map((item) => (item === first ? { ...first, group } : item));
}
