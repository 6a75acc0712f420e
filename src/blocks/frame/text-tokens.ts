import { fillWords } from '../expressions/interpolate';
import type { Parsed } from '../expressions/syntax';
import { createHeldValues, withoutPlaces } from '../held-values';
import { collapseText, parseInline, type InlineNode } from '../inline-text';
import type { TypedNames } from '../scope';
import type { UiText } from '../ui-node';

import type { BlockRuntime } from './runtime';

/** Whether the expression gives a text just as the person typed it. */
const isAsTyped = ({ tree }: Parsed, typed: TypedNames) => tree.kind === 'name' && typed.get(tree.name) === 'as typed';

/**
 * The words of a text with its values. `first` and `last`: it begins or ends its run, and loses the white space there.
 * Asking for a picture sends its address out: it must be known whole, and nothing that the person types may decide on it.
 */
export function textTokens(
  { text, tail }: UiText,
  { scope, live, typed }: Pick<BlockRuntime, 'scope' | 'live' | 'typed'>,
  first: boolean,
  last: boolean,
): InlineNode[] {
  let words = collapseText(text);
  if (first) words = words.trimStart();
  if (last) words = words.trimEnd();
  if (!words) return [];
  const isStreaming = tail === true;
  if (!words.includes('{')) return parseInline(words, isStreaming);

  const held = createHeldValues();
  /** What a typed value may bring along: nothing, or the Markdown of the expression around it. */
  const read = new Map<string, InlineNode[]>();
  const hold = (value: string, expression: Parsed) => {
    if (![...expression.names].some((name) => typed.has(name))) return value;
    if (!isAsTyped(expression, typed)) read.set(value, withoutPictures(parseInline(value), () => false));
    return held.hold(value);
  };
  const filled = fillWords(withoutPlaces(words), scope, { waiting: live, hold });

  const isKnown = (src: string) => !held.isIn(src) && !(live && src.includes('…'));
  const inWords = (part: string): InlineNode[] =>
    held.split(part).flatMap((each, index): InlineNode[] => {
      if (!each) return [];
      return (index % 2 === 1 ? read.get(each) : undefined) ?? [{ type: 'text', text: each }];
    });
  const withValues = (tokens: readonly InlineNode[]): InlineNode[] =>
    tokens.flatMap((token): InlineNode[] => {
      switch (token.type) {
        case 'text':
          return inWords(token.text);
        case 'code':
          return [{ ...token, text: held.fill(token.text) }];
        case 'image':
          return [{ ...token, alt: held.fill(token.alt) }];
        case 'link':
          return [{ ...token, href: held.fill(token.href), children: withValues(token.children) }];
        case 'break':
          return [token];
        default:
          return [{ ...token, children: withValues(token.children) }];
      }
    });
  return withValues(withoutPictures(parseInline(filled, isStreaming), isKnown));
}

const withoutPictures = (tokens: readonly InlineNode[], isDrawn: (src: string) => boolean): InlineNode[] =>
  tokens.flatMap((token): InlineNode[] => {
    if (token.type === 'image') return isDrawn(token.src) ? [token] : [];
    return 'children' in token ? [{ ...token, children: withoutPictures(token.children, isDrawn) }] : [token];
  });
