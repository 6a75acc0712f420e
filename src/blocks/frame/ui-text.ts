import { useMemo } from 'react';

import { interpolate } from '../expressions/interpolate';
import { listIn, numberIn, numbersIn, valueIn } from '../expressions/read-values';

import { useUiRuntime } from './runtime';

interface TextOf {
  (text: string): string;
  (text: string | undefined): string | undefined;
}

/** Fills the expressions of a text in. While the block is written, "…" stands for what has not come yet. */
export function useUiText(): TextOf {
  const { scope, live } = useUiRuntime();
  return useMemo(
    () => ((text) => (text === undefined ? undefined : interpolate(text, scope, { waiting: live }))) as TextOf,
    [scope, live],
  );
}

/**
 * Reads attributes that stand for numbers, lists or values, not for words: an expression gives its value itself, since a
 * number that is written out in the device's language can't be read back.
 */
export function useUiValues() {
  const { scope, live } = useUiRuntime();
  return useMemo(
    () => ({
      value: (text: string | undefined) => valueIn(text, scope),
      number: (text: string | undefined) => numberIn(text, scope),
      /** What has no value keeps its place. */
      list: (text: string | undefined) => listIn(text, scope, live),
      numbers: (text: string | undefined) => numbersIn(text, scope),
    }),
    [scope, live],
  );
}
