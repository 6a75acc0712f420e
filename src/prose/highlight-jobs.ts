import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

/**
 * Pull-request code is coloured by a full highlighter in a hidden page. It takes one job at a time: `activeJob` is the
 * one that the page works on, and the page's host answers it through `finishHighlight`.
 */

export interface CodeToColour {
  text: string;
  lang: string;
  scheme: 'light' | 'dark';
}

export interface HighlightJob extends CodeToColour {
  id: number;
}

/** End offset and text colour; each span begins where the one before it ends. */
export type Spans = readonly (readonly [end: number, colour: string])[];

type Listener = (spans: Spans | null) => void;

interface Entry {
  job: HighlightJob;
  listeners: Set<Listener>;
}

const MOST_RESULTS = 40;

const queue = new Map<string, Entry>();
/** Null stands for code that the highlighter could not colour. */
const results = new Map<string, Spans | null>();
let lastId = 0;

export const activeJob = createStore<HighlightJob | null>(null);

const keyOf = ({ scheme, lang, text }: CodeToColour) => JSON.stringify([scheme, lang, text]);

const firstEntry = () => {
  const [first] = queue;
  return first;
};

const advance = () => activeJob.set(firstEntry()?.[1].job ?? null);

/** The finished result, null included, or undefined when there is none. */
export const cachedHighlight = (code: CodeToColour) => results.get(keyOf(code));

/** Calls back with the spans, at once when they are known. Otherwise gives the way to call the request off. */
export function requestHighlight(code: CodeToColour, listener: Listener): (() => void) | undefined {
  const key = keyOf(code);
  const known = results.get(key);
  if (known !== undefined) {
    listener(known);
    return undefined;
  }

  const entry = queue.get(key) ?? { job: { ...code, id: (lastId += 1) }, listeners: new Set() };
  queue.set(key, entry);
  entry.listeners.add(listener);
  advance();

  return () => {
    entry.listeners.delete(listener);
    if (entry.listeners.size > 0 || queue.get(key) !== entry) return;
    queue.delete(key);
    advance();
  };
}

/** Takes the page's answer. One that comes too late, for a job that is no longer the active one, is ignored. */
export function finishHighlight(id: number, spans: Spans | null) {
  const first = firstEntry();
  if (first?.[1].job.id !== id) return;
  const [key, { listeners }] = first;
  queue.delete(key);
  results.set(key, spans);
  dropOldest(results, MOST_RESULTS);
  advance();
  for (const listener of listeners) listener(spans);
}

forgetOnSignOut('coloured code of pull requests', () => {
  queue.clear();
  results.clear();
  advance();
});
