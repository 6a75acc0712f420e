/*
 * Checks the planner that keeps its memory between calls against two demands: its plan equals one
 * built from nothing, and items that did not change remain the same objects. Both tests feed one
 * planner ever longer beginnings of a text, as a reply being written would.
 */
import { array, assert, constantFrom, integer, nat, property } from 'fast-check';
import { expect, test } from 'vitest';

import type { Phase } from '@/message/phases';

import { buildRenderPlan } from './render-plan';
import { createSteadyPlan } from './steady-plan';

/**
 * Fences of several kinds, open or indented, as well as links and a list item, whose meaning can
 * change as more text arrives.
 */
const LINES = ['Words.', '', '```', '```ui', '~~~~', '  ```', 'See: https://example.com/a.mp4', 'https://example.com/b.pdf', '- one', '``'];
const search = (contentOffset: number) => ({ kind: 'search', contentOffset }) as Phase;

test('a reply that grows is planned as if it were read anew', () => {
  const lines = array(constantFrom(...LINES), { maxLength: 12 });
  // Offsets come in no order, may repeat and may lie beyond the end of the text.
  const offsets = array(nat(120), { maxLength: 6 });
  assert(
    property(lines, offsets, integer({ min: 1, max: 9 }), (written, places, step) => {
      const text = written.join('\n');
      const phases = places.map(search);
      const build = createSteadyPlan();
      for (let end = 0; end <= text.length; end += step) {
        const content = text.slice(0, end);
        const plan = build(content, phases, { live: true });
        expect(plan).toEqual(buildRenderPlan(content, phases, { live: true }));
        // Keys must be unique, since the planner finds the earlier item by its key.
        expect(new Set(plan.map(({ key }) => key)).size).toBe(plan.length);
      }
    }),
  );
});

test('only the end of a growing reply is drawn again', () => {
  const text = `${'Some words, and a link to https://example.com.\n'.repeat(9)}\`\`\`ui\n<card/>\n\`\`\`\nThe end.`;
  const phases = [42, 91, 203, 378].map(search);
  const build = createSteadyPlan();
  let before = new Set<unknown>();
  for (let end = 0; end <= text.length; end += 7) {
    // Each pass makes a new array of the same phase objects, so the phases are placed again while
    // their identity holds.
    const given = phases.filter(({ contentOffset = 0 }) => contentOffset <= end);
    const plan = build(text.slice(0, end), given, { live: true });
    // The set compares by identity, so an equal copy of an old item would count as new.
    expect(plan.filter((item) => !before.has(item)).length).toBeLessThanOrEqual(2);
    before = new Set(plan);
  }
  expect(before.size).toBe(11);
});
