import { PATH_GOES_ON, SENTENCE_MARKS } from './file-mentions';

/** A path that reaches to the end of a text, as it may stand in brackets, quotes or code. */
const OPEN_PATH = new RegExp(
  `(?<![^${SENTENCE_MARKS}])["'“‘(（《「『【\`]*(?:file:|[a-z]:[/\\\\]|\\/)${PATH_GOES_ON}*["'”\`]*$`,
  'iu',
);

/** So many letters in a row are a sentence of a script without blanks, and no name. */
const SENTENCE = /\p{Lo}{16}$/u;

/** A short link or a picture at the end of a text that is still being written. */
const OPEN_LINK = /!?\[[^[\]\n]{0,40}(?:\]\([^)\n]*)?$/;

const isInCode = (text: string) => (text.match(/^[ \t>]*(?:```|~~~)/gm) ?? []).length % 2 === 1;

/**
 * Leaves out a path at the end of a growing text until it is whole: each of its folders would show as a chip of its own
 * for a moment. The words of a link wait too: a chip has others, and the icon of a site comes before them.
 */
export function withoutOpenPath(text: string): string {
  const link = OPEN_LINK.exec(text.slice(text.lastIndexOf('\n') + 1));
  if (link && !isInCode(text)) return text.slice(0, text.length - link[0].length);
  const lastWord = Math.max(text.lastIndexOf(' '), text.lastIndexOf('\n')) + 1;
  const path = OPEN_PATH.exec(text.slice(lastWord));
  return path && !SENTENCE.test(path[0]) ? text.slice(0, lastWord + path.index) : text;
}
