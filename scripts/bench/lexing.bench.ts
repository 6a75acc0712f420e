import MarkdownIt from 'markdown-it';
import { lexer } from 'marked';
import { parse, postprocess, preprocess } from 'micromark';
import { gfm } from 'micromark-extension-gfm';

import { createBlockLexer } from '../../src/prose/lexer';
import { longBlocks, mixedAnswer } from './answers';
import { arrivals, timeAnew, timeGrowing } from './timing';

const markdownIt = new MarkdownIt({ linkify: true });
const micromark = (text: string) =>
  postprocess(
    parse({ extensions: [gfm()] })
      .document()
      .write(preprocess()(text, undefined, true)),
  );

function beside(answer: string, others: Record<string, (text: string) => unknown>) {
  const states = arrivals(answer, 20);
  const times = Object.entries(others).map(([name, read]) => [name, timeAnew(states, read)] as const);
  return { Korvu: timeGrowing(states, () => createBlockLexer()), ...Object.fromEntries(times) };
}

const marked = (text: string) => lexer(text);

export const cases = {
  'lexing a mixed answer of 50 KB, 20 characters at a time': () =>
    beside(mixedAnswer, { marked, 'markdown-it': (text) => markdownIt.parse(text, {}), micromark }),
  ...Object.fromEntries(
    Object.entries(longBlocks).map(([name, answer]) => [`the same with ${name}`, () => beside(answer, { marked })]),
  ),
};
