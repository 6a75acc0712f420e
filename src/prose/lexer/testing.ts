/*
 * Flattens lexed tokens into one string, so that a test can compare what is shown with plain
 * words. Lists, tables and nested words go back through the same function, and a token with
 * neither words nor tokens gives its raw source.
 */
import type { Token, Tokens } from 'marked';

import { decodeReferences } from '@/foundation/character-references';

import { softBreaks } from '../markup-text';
import { stripTags } from './markup';

const MARKS: Record<string, string> = { strong: 'B', em: 'I', del: 'D', link: 'L', codespan: 'C' };

/**
 * For tests: what a person sees of a text. Bold words are written as "B(words)", slanted ones as "I()", struck ones, links
 * and code alike.
 */
export function seen(tokens: readonly Token[], withMarks = true): string {
  const wordsOf = (token: Token, next?: Token): string => {
    switch (token.type) {
      case 'def':
        return '';
      case 'br':
        return '\n';
      case 'html':
        return token.block ? stripTags(token.text).trim() : stripTags(token.text);
      case 'list':
        return (token as Tokens.List).items.map((item) => seen(item.tokens, withMarks)).join('\n');
      case 'table':
        return [token.header, ...token.rows]
          .map((row: Tokens.TableCell[]) => row.map((cell) => seen(cell.tokens, withMarks)).join(' | '))
          .join('\n');
      default:
        if ('tokens' in token && token.tokens?.length) return seen(token.tokens, withMarks);
        // Only text tokens have their references decoded and their line breaks softened; code and
        // the like stay as they are. The next token settles a break at the very end: "a\n" before
        // "B) x" keeps its break, before "b" it becomes a space.
        return 'text' in token ? (token.type === 'text' ? softBreaks(decodeReferences(token.text), next && 'text' in next ? next.text : '') : token.text) : token.raw;
    }
  };
  return tokens
    .map((token, index) => {
      const mark = withMarks ? MARKS[token.type] : undefined;
      return mark ? `${mark}(${wordsOf(token)})` : wordsOf(token, tokens[index + 1]);
    })
    .join('');
}
