import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import type { Scheme } from '@/foundation/theme/palettes';

import { grammarFor } from './highlight/grammars';
import type { Run, Tone } from './highlight/runs';
import { scan } from './highlight/scan';

export type { Run, Tone };

const MOST_CHARACTERS = 12_000;
const MOST_LINES = 400;
const LONGEST_LINE = 2000;
const KEPT = 40;

/** The colours of code in the text of pull requests; other prose has its own inks. */
export const codePalette: Record<Scheme, Record<Tone, string>> = {
  dark: {
    keyword: '#ff8d85',
    string: '#a5d6ff',
    number: '#85c3ff',
    comment: '#a0a8b3',
    type: '#d2a8ff',
    variable: '#ffb86c',
  },
  light: {
    keyword: '#b42335',
    string: '#08633e',
    number: '#0550ae',
    comment: '#606977',
    type: '#7042b8',
    variable: '#994500',
  },
};

const fits = (code: string) => {
  if (code.length > MOST_CHARACTERS) return false;
  const lines = code.split('\n');
  return lines.length <= MOST_LINES && lines.every((line) => line.length <= LONGEST_LINE);
};

export const highlightable = (code: string, language: string | undefined) =>
  grammarFor(language) !== undefined && fits(code);

function scanned(code: string, language: string | undefined): Run[] | null {
  const grammar = grammarFor(language);
  return grammar && fits(code) ? scan(code, grammar) : null;
}

/** In the order of their last use, the oldest first. */
const kept = new Map<string, Run[]>();

const keyOf = (code: string, language = '') => `${language}\n${code}`;

export const cachedRuns = (code: string, language: string | undefined) => kept.get(keyOf(code, language)) ?? null;

/**
 * Cuts code into coloured runs, or gives null when the language is unknown or the code too long. Code that is still
 * being written is not worth keeping: pass `keep` false.
 */
export function codeRuns(code: string, language: string | undefined, keep = true): Run[] | null {
  if (!keep) return scanned(code, language);
  const key = keyOf(code, language);
  const runs = kept.get(key) ?? scanned(code, language);
  if (!runs) return null;
  kept.delete(key);
  kept.set(key, runs);
  dropOldest(kept, KEPT);
  return runs;
}

forgetOnSignOut('coloured code', () => kept.clear());
