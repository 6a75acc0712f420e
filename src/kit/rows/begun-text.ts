import { useEffect, useState } from 'react';

import { begunWords, endWords, fieldOf, handOn, useWords, wordsAt, wordsOf, writeWords, type Begun } from '@/app-state/begun-words';
import { useBetweenWords } from '@/foundation/between-words';
import { bothBlocks, mergeBlocks } from '@/foundation/merge-blocks';
import { useSteadyCallback } from '@/platform/steady-callback';

import type { NativeState } from '../native-state';
import type { TextHolder } from './native-text';

/** The text of a field that is saved by a press, or on leaving. Until then it is kept with all other begun words. */
export interface BegunText extends Pick<TextHolder, 'state' | 'value' | 'typed'> {
  /** What the person has typed since it was last saved; undefined when the field stands for what is stored. */
  edit: () => string | undefined;
  /** This text is saved, in these words. What was typed meanwhile is not. */
  saved: (text: string, as?: string) => void;
  /** Shows what is stored again, unless something else was typed meanwhile than this text. */
  revert: (text: string) => void;
}

interface Options {
  /** What another device has written meanwhile stays beside these words. Of a single line one of the two stays. */
  isProse?: boolean;
  /** It may hold a secret, and goes with the app. */
  passing?: boolean;
}

const FORM = 'form';
/** In place of an id. */
export const NEW = 'new';

/**
 * Ends what was typed for things that are no more. The names of their fields begin with the kind and the id. With a reason to
 * tell it is handed on: only where no field may hold a secret.
 */
export function endFormsOfGone(kind: string, isThere: (id: string) => boolean, why?: string): void {
  const gone = wordsOf(FORM, (field) => {
    const [about, id = NEW] = field.split(' ');
    return about === kind && id !== NEW && !isThere(id);
  });
  if (why) handOn(gone, why);
  else for (const { at } of gone) endWords(at);
}

/** `name` tells the field from all others, as "skill ID name" does. Nothing is there as the `latest` while that loads, or of what is new. */
export function useBegunText(name: string, latest: string | undefined, { isProse = false, passing = false }: Options = {}): BegunText {
  const place = { at: fieldOf(FORM, name), passing };
  const [stored] = useBetweenWords(latest);
  /** What was saved last, until what is stored tells of it. */
  const [held, hold] = useState<{ text: string; over: string | undefined } | null>(null);
  if (held && held.over !== stored) hold(null);
  const atRest = held && held.over === stored ? held.text : (stored ?? '');
  const textIn = (words: Begun | undefined) => editOf(words) ?? atRest;

  const meet = useSteadyCallback((isFirst: boolean) => {
    const words = wordsAt(place.at);
    if (!words || stored === undefined || words.over === stored) return;
    if (isProse) writeWords(place, { text: mergeBlocks(words.over ?? '', words.text, stored, bothBlocks).text, over: stored });
    else if (isFirst) endWords(place.at);
  });
  useEffect(() => meet(true), [meet]);
  useEffect(() => meet(false), [meet, stored]);

  const end = (text: string, shown: string | null) => {
    if (wordsAt(place.at)?.text !== text) return;
    hold(shown === null ? null : { text: shown, over: stored });
    endWords(place.at);
  };
  return {
    value: textIn(useWords(place.at)),
    state: stateOf(
      () => textIn(wordsAt(place.at)),
      (text) => {
        const words = wordsAt(place.at);
        writeWords(place, { text, over: editOf(words) === undefined ? atRest : words?.over });
      },
    ),
    typed: noted,
    edit: useSteadyCallback(() => editOf(wordsAt(place.at))),
    saved: useSteadyCallback((text: string, as = text) => {
      const words = wordsAt(place.at);
      // What was typed meanwhile stands over what is stored by now, and may be the text from before.
      if (words && words.text !== text) writeWords(place, { over: as });
      else end(text, as);
    }),
    revert: useSteadyCallback((text: string) => end(text, null)),
  };
}

const editOf = (words: Begun | undefined) => (words && words.text !== words.over ? words.text : undefined);

/** The field has written to the store itself. */
const noted = () => {};

const stateOf = (get: () => string, set: (text: string) => void): NativeState<string> => ({
  get,
  set,
  get value() {
    return get();
  },
  set value(text) {
    set(text);
  },
  subscribe: begunWords.subscribe,
  isKept: true,
});
