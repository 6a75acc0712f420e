import { jsonEqual } from '@/foundation/json-equal';
import { createJsonPref, personal } from '@/foundation/prefs';
import { record } from '@/foundation/readers';

/** A starter prompt. No two of a list have the same prompt, so it serves as the suggestion's name. */
export interface Suggestion {
  prompt: string;
  /** Names a glyph. */
  icon: string;
}

/** How many the home page has places for. */
export const SHOWN_SUGGESTIONS = 3;

/** What the backend holds for a person: the ones to show and the ones to follow them. */
export interface SuggestionSet {
  visible: readonly Suggestion[];
  reserve: readonly Suggestion[];
}

/** All of them in their order, each once. */
export function suggestionsOf({ visible, reserve }: SuggestionSet): Suggestion[] {
  const byPrompt = new Map<string, Suggestion>();
  for (const row of [...visible, ...reserve]) if (!byPrompt.has(row.prompt)) byPrompt.set(row.prompt, row);
  return [...byPrompt.values()];
}

export function withoutPrompt<Set extends SuggestionSet>(set: Set, prompt: string): Set {
  const isOther = (row: Suggestion) => row.prompt !== prompt;
  return { ...set, visible: set.visible.filter(isOther), reserve: set.reserve.filter(isOther) };
}

/** More than are shown, so that some are left when one is dismissed before the backend has answered. */
const MOST_KEPT = 6;

interface KeptSuggestions {
  /** A user's id. */
  owner: string;
  rows: readonly Suggestion[];
}

/** The last ones that this phone knows. */
const keptPref = personal(createJsonPref<KeptSuggestions | null>('home-suggestion-rows', null, (stored) => {
  const { owner, rows } = record(stored) ?? {};
  return typeof owner === 'string' && Array.isArray(rows) ? { owner, rows: rows.filter(isSuggestion) } : null;
}));

function isSuggestion(row: unknown): row is Suggestion {
  const { prompt, icon } = record(row) ?? {};
  return typeof prompt === 'string' && typeof icon === 'string';
}

export function keepSuggestions(owner: string, list: readonly Suggestion[]): void {
  const kept = { owner, rows: list.slice(0, MOST_KEPT).map(({ prompt, icon }) => ({ prompt, icon })) };
  if (!jsonEqual(kept, keptPref.get())) keptPref.set(kept);
}

export function keptSuggestions(userId: string | null | undefined): readonly Suggestion[] | null {
  const kept = keptPref.get();
  return kept && kept.owner === userId && kept.rows.length > 0 ? kept.rows : null;
}
