/*
 * Gives the suggestions of a list fixed places, so that a new list moves none that was already
 * shown. The hook remembers the last list with its places and works them out again only for
 * another array.
 */
import { useState } from 'react';

import type { Suggestion } from './suggestions';

export type SuggestionPlace = Suggestion | null;

/** Suggestions that were there before keep their places. New ones take the places that are free. */
function placeSuggestions(
  list: readonly Suggestion[],
  before: readonly SuggestionPlace[],
  length: number,
): SuggestionPlace[] {
  const unplaced = new Map(list.map((row) => [row.prompt, row]));
  const stayed = Array.from({ length }, (_, index) => {
    const former = before[index];
    const row = former && unplaced.get(former.prompt);
    if (row) unplaced.delete(row.prompt);
    return row;
  });
  // Taken only after the pass above has claimed every row that stays. In a single pass, 'c' after
  // 'abc' would land in the first place instead of keeping the third. Newcomers beyond the free
  // places are left out.
  const newcomers = unplaced.values();
  return stayed.map((row) => row ?? newcomers.next().value ?? null);
}

/** None while there is no list. */
export function useSuggestionPlaces(
  list: readonly Suggestion[] | null,
  length: number,
): readonly SuggestionPlace[] | null {
  const [last, setLast] = useState<{ list: typeof list; places: readonly SuggestionPlace[] }>({ list: null, places: [] });
  if (!list) return null;
  // Compares by identity, which ends the render that setting state below starts again. A caller
  // that builds a new array on each render would loop.
  if (list === last.list) return last.places;
  const places = placeSuggestions(list, last.places, length);
  setLast({ list, places });
  return places;
}
