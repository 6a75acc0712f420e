import MarkdownIt from 'markdown-it';
import { lexer } from 'marked';
import { parse, postprocess, preprocess } from 'micromark';
import { gfm } from 'micromark-extension-gfm';

import { createBlockLexer } from '../../src/prose/lexer';
import { mixedAnswer } from './answers';
import { arrivals, timeAnew, timeGrowing } from './timing';

export const title = 'lexing an answer of 50 KB, 20 characters at a time';

export function run() {
  const texts = arrivals(mixedAnswer, 20);
  const markdownIt = new MarkdownIt({ linkify: true });
  const micromark = (text: string) =>
    postprocess(parse({ extensions: [gfm()] }).document().write(preprocess()(text, undefined, true)));
  return {
    Korvu: timeGrowing(texts, () => createBlockLexer()),
    marked: timeAnew(texts, (text) => lexer(text)),
    'markdown-it': timeAnew(texts, (text) => markdownIt.parse(text, {})),
    micromark: timeAnew(texts, micromark),
  };
}
