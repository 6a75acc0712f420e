import type { Token } from 'marked';
import { useEffect, useMemo, useState } from 'react';

import { lexBlocks, withPlainLineEnds } from './lexer';
import { definitionsOf, lexOn } from './lexer/lex-on';
import { definitionsIn } from './reply-prose';

/** A text up to this length is read at once. */
const SHORT = 16_000;
/** What fills the first screens. */
const FIRST = 6_000;
const MORE = 8_000;
/** Reading goes on between frames, and leaves them time. */
const STEP_MS = 6;

interface Reading {
  blocks: readonly Token[];
  /** The sources of the addresses that links name. */
  definitions: string;
}

/** The blocks of a finished text. A long one shows its beginning at once; the rest is read step by step. */
export function useBlocksInSteps(text: string): Reading {
  const opening = useMemo(() => open(text), [text]);
  const [later, setLater] = useState({ opening, blocks: opening.blocks });

  useEffect(() => {
    const { source, definitions } = opening;
    const blocks = [...opening.blocks];
    let { end } = opening;
    let shown = blocks.length;
    const readOn = () => {
      const pause = performance.now() + STEP_MS;
      do {
        const passage = lexOn(source, end, MORE, definitions);
        blocks.push(...passage.tokens);
        end = passage.end;
      } while (end < source.length && performance.now() < pause);
      // Each time there is twice as much: whoever scrolls is never at the end of it, and the list is seldom drawn.
      if (end >= source.length || blocks.length >= 2 * shown) {
        shown = blocks.length;
        setLater({ opening, blocks: [...blocks] });
      }
      if (end < source.length) timer = setTimeout(readOn);
    };
    let timer = end < source.length ? setTimeout(readOn) : undefined;
    return () => clearTimeout(timer);
  }, [opening]);

  const blocks = later.opening === opening ? later.blocks : opening.blocks;
  return useMemo(() => ({ blocks, definitions: opening.definitions }), [blocks, opening]);
}

function open(text: string) {
  const source = withPlainLineEnds(text);
  if (source.length <= SHORT) {
    const blocks = lexBlocks(source);
    return { source, blocks, end: source.length, definitions: definitionsIn(blocks) };
  }
  const definitions = definitionsOf(source);
  const { tokens, end } = lexOn(source, 0, FIRST, definitions);
  return { source, blocks: tokens, end, definitions };
}
