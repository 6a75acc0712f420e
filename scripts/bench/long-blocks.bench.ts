/*
 * Feeds each long block to the lexers as texts that grow by 20 characters. One block lexer reads
 * all states of a round in order, while marked starts anew on each text that is timed.
 */
import { lexer } from 'marked';

import { createBlockLexer } from '../../src/prose/lexer';
import { longBlocks } from './answers';
import { arrivals, timeAnew, timeGrowing } from './timing';

export const title = 'lexing one block of 50 KB, 20 characters at a time';

export function run() {
  const times = (time: (texts: string[]) => { total: number; 'worst step': number }) =>
    Object.fromEntries(
      Object.entries(longBlocks).flatMap(([name, text]) =>
        Object.entries(time(arrivals(text, 20))).map(([part, ms]) => [`${name}, ${part}`, ms]),
      ),
    );
  return {
    Korvu: times((texts) => timeGrowing(texts, () => createBlockLexer())),
    marked: times((texts) => timeAnew(texts, (text) => lexer(text))),
  };
}
