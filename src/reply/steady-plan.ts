/*
 * Builds the plan of a reply and swaps in the earlier object for each item that came out the same,
 * so that identity tells what changed. The planner is a closure that remembers the last phases,
 * their placement, the text cutter and the items of the last plan. It therefore belongs to one
 * reply, and its calls build on each other.
 */
import { useState } from 'react';

import { jsonEqual } from '@/foundation/json-equal';
import type { Phase } from '@/message/phases';

import { placeSteers } from './place-steers';
import type { RenderItem } from './render-item';
import { buildRenderPlan, type PlacedPhase, type PlanOptions } from './render-plan';
import { createTextCutter } from './text-parts';

type SteadyOptions = Omit<PlanOptions, 'placed' | 'cut'>;

/**
 * The plan of a reply, built anew with every word. What did not change stays the same object, so that only the growing part
 * is drawn again.
 */
export function useSteadyPlan(content: string, phases: readonly Phase[], options: SteadyOptions): readonly RenderItem[] {
  // React calls the function once to make the first state, so each mounted component keeps a
  // planner of its own.
  const [build] = useState(createSteadyPlan);
  return build(content, phases, options);
}

export function createSteadyPlan() {
  // Null at first, so that even an empty list of phases is placed on the first call.
  let known: readonly Phase[] | null = null;
  let placed: readonly PlacedPhase[] = [];
  let items: ReadonlyMap<string, RenderItem> = new Map();
  const cut = createTextCutter();

  return (content: string, phases: readonly Phase[], options: SteadyOptions = {}): readonly RenderItem[] => {
    // Compared by identity: phases added to the same array in place would go unnoticed. The former
    // placement is passed along to the new one.
    if (phases !== known) placed = placeSteers(placed, phases);
    known = phases;
    const plan = buildRenderPlan(content, phases, { ...options, placed, cut }).map((item) => {
      const before = items.get(item.key);
      return before && isSameItem(before, item) ? before : item;
    });
    // Holds the last plan only, so an item that drops out and returns later is a new object.
    items = new Map(plan.map((item) => [item.key, item]));
    return plan;
  };
}

/**
 * Whatever is drawn from an item has to be compared here. A field left out would keep the old
 * object, and the change in it would not show.
 */
function isSameItem(one: RenderItem, other: RenderItem): boolean {
  switch (one.type) {
    case 'text':
      return other.type === one.type && other.start === one.start && other.text === one.text;
    case 'ui':
    case 'diagram':
      return (
        other.type === one.type &&
        other.start === one.start &&
        other.closed === one.closed &&
        other.source === one.source
      );
    case 'media':
      // Compared by value, so media read anew from the same text still count as the same.
      return other.type === one.type && other.start === one.start && jsonEqual(other.media, one.media);
    case 'run':
      return (
        other.type === one.type &&
        other.live === one.live &&
        other.activity === one.activity &&
        samePhases(one.phases, other.phases)
      );
    case 'card':
      return other.type === one.type && other.phase === one.phase && samePhases(one.group, other.group);
    case 'field':
      return other.type === one.type && other.index === one.index;
  }
}

/**
 * A missing list equals an empty one. Phases are compared by identity, so an equal copy of a phase
 * counts as a change.
 */
const samePhases = (one: readonly Phase[] = [], other: readonly Phase[] = []) =>
  one.length === other.length && one.every((phase, index) => phase === other[index]);
