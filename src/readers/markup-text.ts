import { shiftedSigns, type Shift } from '@/foundation/raised-signs';

import { decodeEntities } from './xml';

/** What stands in these is not for reading. */
const UNSEEN: ReadonlySet<string> = new Set(['style', 'script', 'head', 'title']);
const APART = /^(?:p|div|tr|h[1-6]|li|table|blockquote|pre)$/;

const TAG_START = /<[a-z/!?]/gi;
const TAG = /<(\/?)([a-z][^\s/>]*)/iy;

/** Where the element ends that was just opened; undefined without an end. */
function closeOf(markup: string, name: string, from: number): number | undefined {
  const close = new RegExp(`</${name}\\s*>`, 'gi');
  close.lastIndex = from;
  return close.test(markup) ? close.lastIndex : undefined;
}

/**
 * The words of a web page, however badly it is written, for `inPieces`. Paragraphs have an empty line between them, cells a
 * blank.
 */
export function* markupText(markup: string): Generator<void, string> {
  const pieces: string[] = [];
  const unclosed = new Set<string>();
  let inPre = 0;
  /** What stands higher or lower begins with this piece. */
  let shifted = -1;
  let last = '\n';
  const say = (text: string) => {
    if (text === '') return;
    pieces.push(text);
    last = text.at(-1)!;
  };
  const sayWords = (raw: string) => {
    const words = inPre ? raw : raw.replace(/[ \t\r\n\f]+/g, ' ');
    say(decodeEntities(!inPre && /\s/.test(last) ? words.replace(/^ /, '') : words));
  };

  for (let at = 0, steps = 1; at < markup.length; steps++) {
    if (steps % 1024 === 0) yield;
    TAG_START.lastIndex = at;
    const start = TAG_START.exec(markup)?.index;
    const isComment = start !== undefined && markup.startsWith('<!--', start);
    const end = start === undefined ? -1 : markup.indexOf(isComment ? '-->' : '>', start);
    // What a cut file ends with is no tag. All after an open comment is part of it.
    sayWords(markup.slice(at, end < 0 && !isComment ? undefined : start));
    if (start === undefined || end < 0) break;
    if (isComment) {
      at = end + 3;
      continue;
    }
    at = end + 1;
    TAG.lastIndex = start;
    const [, slash, written = ''] = TAG.exec(markup) ?? [];
    const name = written.toLowerCase();
    if (UNSEEN.has(name) && !slash && !unclosed.has(name)) {
      const close = closeOf(markup, name, at);
      if (close === undefined) unclosed.add(name);
      else at = close;
    } else if (name === 'br') say('\n');
    else if (name === 'sup' || name === 'sub') {
      if (slash && shifted >= 0) say(shiftedSigns(name as Shift, pieces.splice(shifted).join('')));
      shifted = slash ? -1 : pieces.length;
    } else if (name === 'td' || name === 'th') say(slash ? ' ' : '');
    else if (APART.test(name)) {
      shifted = -1;
      if (name === 'pre') inPre = Math.max(0, inPre + (slash ? -1 : 1));
      if (slash || last !== '\n') say('\n\n');
    }
  }
  return pieces
    .join('')
    .split(/\r?\n/)
    .map((line) => line.trimEnd())
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}
