/*
 * Plays through the sharing of two slots among more claims than fit, reading after each step which
 * ids are granted. The order of the calls matters, since the latest claim, touch or settling
 * breaks ties.
 */
import { expect, it } from 'vitest';

import { createWebSlots } from './web-slots';

const running = (slots: ReturnType<typeof createWebSlots>, ids: string) =>
  [...ids].filter((id) => slots.isGranted(id)).join('');

it('gives each of four diagrams its turn, two at a time, and again when the look changes', () => {
  const slots = createWebSlots();
  for (const id of 'abcd') slots.claim(id);

  for (let round = 0; round < 2; round++) {
    const drawn = new Set<string>();
    for (let turn = 0; turn < 4; turn++) {
      const now = running(slots, 'abcd');
      expect(now).toHaveLength(2);
      // On the fourth turn the second slot has gone back to a diagram already drawn, so that one
      // is skipped.
      const next = [...now].find((id) => !drawn.has(id))!;
      drawn.add(next);
      slots.settle(next, true);
    }
    expect(drawn.size).toBe(4);
    for (const id of 'abcd') slots.settle(id, false);
  }
});

it('lets the viewer go first, then what was touched, and does not end a page that draws', () => {
  const slots = createWebSlots();
  for (const id of 'abc') slots.claim(id, { settled: true });
  expect(running(slots, 'abc')).toBe('bc');

  slots.touch('a');
  expect(running(slots, 'abc')).toBe('ac');

  slots.claim('v', { urgent: true });
  expect(running(slots, 'abcv')).toBe('av');
  slots.claim('n');
  expect(running(slots, 'abcnv')).toBe('nv');
  slots.claim('m');
  slots.touch('b');
  // Touching b only puts it in line: v is urgent, and n still draws. It gets its slot once m has
  // settled.
  expect(running(slots, 'abcmnv')).toBe('nv');

  slots.release('v');
  expect(running(slots, 'abcmn')).toBe('mn');
  slots.settle('m', true);
  expect(running(slots, 'abcmn')).toBe('bn');
});
