import { decodeReferences } from '@/foundation/character-references';
import { codeFence } from '@/foundation/code-fence';
import type { Scheme } from '@/foundation/theme/palettes';

import { LEANING, STRONG, writeStars } from './emphasis-marks';
import { attribute, replaceElements, tagsOf, webAddress } from './html-tags';
import { inTableRows } from './table-rows';

interface HostOptions {
  /** Tags of small print stay as "<sub>" and "</sub>", in paragraphs of their own. */
  smallPrint: boolean;
  /** Told the size that a picture is to have, as far as its tag says so. */
  imageSize?: (address: string, width?: number, height?: number) => void;
}

/** Fenced code to its end or that of the text, code within a line, and comments, which may hold the marks of either. */
const KEPT = /(`{3,}|~{3,})[\s\S]*?(?:\1[`~]*|$)|(?<!`)(`{1,2})(?!`)[^\n]*?[^`\n]\2(?!`)|<!--(?:[\s\S]*?-->|[\s\S]*$)/g;
/** Stands for the kept piece of that number. Fenced code ends a paragraph, so it has a sign of its own. */
const SPAN = '\ufdd4';
const FENCE = '\ufdd5';
const HELD = /[\ufdd4\ufdd5](\d+);/g;

/** The end of a paragraph that a tag brought, so that the indent of what follows can be told from that of code. */
const BREAK = '\n\n\ufdd6';
const INDENT = /\ufdd6(?:(?:[ \t]*\n)?(?: {4}|\t)[ \t]*(?=\S))?/g;

/** The Markdown of a code host, in which people and bots mix HTML, as plain Markdown. */
export function hostMarkdown(text: string, scheme: Scheme, options: HostOptions): string {
  if (!text.includes('<')) return text;
  const kept: string[] = [];
  const keep = (sign: string, source: string) => `${sign}${kept.push(source) - 1};`;

  const held = (source: string): string =>
    source.replace(KEPT, (found, fence?: string) => {
      if (!found.startsWith('<!--')) return keep(fence && found.includes('\n') ? FENCE : SPAN, found);
      // One that is never closed would hide all that follows.
      return found.endsWith('-->') ? '' : held(found.replaceAll('<!--', ''));
    });

  const bare = withoutCode(held(text.replace(/[\ufdd0-\ufdd6]/g, '')), keep, kept);
  const plain = withoutTags(inTableRows(bare, (tag) => keep(SPAN, tag)), scheme, options);
  return writeStars(plain.replace(INDENT, ''))
    .replace(/\n(?:[ \t]*\n){2,}/g, '\n\n')
    .replace(HELD, (_, place: string) => kept[Number(place)]!)
    .trim();
}

/** Code in tags becomes code in backticks, where nothing is taken for a tag any more. */
function withoutCode(text: string, keep: (sign: string, source: string) => string, kept: readonly string[]): string {
  const wordsIn = (inner: string) => decodeReferences(inner.replace(ANY_TAG, ''));
  const blocks = replaceElements(text, 'pre', (inner) => {
    const code = wordsIn(inner).replace(HELD, (_, place: string) => kept[Number(place)]!).replace(/^\n/, '').trimEnd();
    const fence = codeFence(code);
    return code && `${BREAK}${keep(FENCE, `${fence}\n${code}\n${fence}`)}${BREAK}`;
  });
  return replaceElements(blocks, 'code|kbd|tt', (inner) => {
    if (/[`\ufdd4\ufdd5]/.test(inner)) return inner;
    const code = wordsIn(inner);
    return code.trim() && keep(SPAN, `\`${code}\``);
  });
}

const ANY_TAG = tagsOf('/?[a-z][a-z\\d-]*');
const BLOCK_TAGS = 'p|div|details|blockquote|center|h[1-6]|summary|[uo]l|li|sub|sup|small';

function withoutTags(text: string, scheme: Scheme, options: HostOptions): string {
  let plain = replaceElements(text, 'picture', (inner) => pictureOf(inner, scheme, options));
  plain = plain.replace(tagsOf('img'), (tag) => {
    const address = webAddress(attribute(tag, 'src'));
    if (address) return imageOf(tag, address, options);
    return altOf(tag);
  });
  plain = replaceElements(plain, 'a', (inner, tag) => {
    const address = webAddress(attribute(tag, 'href'));
    // A link goes on within one paragraph only.
    const words = inner.replace(tagsOf(`/?(?:${BLOCK_TAGS})`), ' ').replace(/\n\s*\n/g, '\n').trim();
    return address && words ? `[${words}](${address})` : words;
  });
  plain = markPairs(plain, 'b|strong', STRONG);
  plain = markPairs(plain, 'i|em', LEANING);
  plain = replaceElements(plain, 'summary', (inner) => `${BREAK}${STRONG.join(inner.trim())}${BREAK}`);
  plain = withoutTables(plain);
  plain = plain.replace(tagsOf('br'), '  \n').replace(tagsOf('hr'), `${BREAK}---${BREAK}`);
  plain = replaceElements(plain, 'h[1-6]', (inner, tag) => {
    const words = inner.split('\n').map((line) => line.trim()).filter(Boolean).join(' ');
    return words && `${BREAK}${'#'.repeat(Number(tag[2]))} ${words}${BREAK}`;
  });
  plain = withoutLists(plain);
  plain = plain.replace(ENDS_PARAGRAPH, BREAK);
  return options.smallPrint ? withSmallPrint(plain).replace(OTHER_TAG, '') : plain.replace(ANY_TAG, '');
}

/** Marks elements that may stand within each other. Those that are never closed mark nothing. */
function markPairs(text: string, names: string, [open, close]: readonly [string, string]): string {
  const parts = text.split(new RegExp(`(${tagsOf(`/?(?:${names})`).source})`, 'i'));
  const opened: number[] = [];
  for (let at = 1; at < parts.length; at += 2) {
    const opener = parts[at]!.startsWith('</') ? opened.pop() : void opened.push(at);
    if (opener === undefined) continue;
    parts[opener] = open;
    parts[at] = close;
  }
  return parts.join('');
}

const ENDS_PARAGRAPH = tagsOf('/?(?:p|div|details|blockquote|center)');

/** Cells follow each other in a line. */
function withoutTables(text: string): string {
  if (!/<t[dh][\s>]/i.test(text)) return text;
  return text
    .replace(/(<\/?(?:table|thead|tbody|tfoot|tr|td|th)(?:\s[^<>]*)?>)\s+(?![\s\ufdd5])/gi, '$1')
    .replace(/(\ufdd5\d+;)\s*<\/t[dh]\s*>/gi, `$1${BREAK}`)
    .replace(/(?<!\s)\s+(?=<\/t[dh]\s*>)/gi, '')
    .replace(/<\/t[dh]\s*>/gi, ' ')
    .replace(/<\/tr\s*>/gi, '  \n')
    .replace(/<\/?table(?:\s[^<>]*)?>/gi, BREAK);
}

function withoutLists(text: string): string {
  if (!/<li[\s>]/i.test(text)) return text;
  return text
    .replace(/(?<!\s)\s*<li(?:\s[^<>]*)?>\s*(?:<p(?:\s[^<>]*)?>\s*)?/gi, '\n- ')
    .replace(/(?<!\s)\s*(?:<\/p\s*>\s*)?<\/li\s*>/gi, '')
    .replace(/<\/[uo]l\s*>(?!\s*(?:- |<\/[uo]l))/gi, BREAK)
    .replace(/<[uo]l(?:\s[^<>]*)?>/gi, '\n');
}

const SMALL = new RegExp(`${tagsOf('(/?)(?:sub|sup|small)').source}`, 'gi');
/** So far back a line is searched for marks that are open. */
const LONGEST_LOOK = 2000;
const OTHER_TAG = new RegExp(`(?!</?sub>)${ANY_TAG.source}`, 'gi');

/** Small print gets paragraphs of its own, but where that would tear a mark of Markdown from its partner. */
function withSmallPrint(text: string): string {
  let isOpen = false;
  const printed = text.replace(SMALL, (_, slash: string, at: number) => {
    if (slash) {
      const ends = isOpen;
      isOpen = false;
      return ends ? `</sub>${BREAK}` : '';
    }
    if (isOpen) return '';
    const line = text.slice(Math.max(text.lastIndexOf('\n', at) + 1, at - LONGEST_LOOK), at);
    const isWithin = /^\s*(?:[-*+>]|\d+[.)]|#{1,6})\s*$|[*_~[]$/.test(line) || line.split('**').length % 2 === 0;
    if (isWithin) return '';
    isOpen = true;
    return `${BREAK}<sub>`;
  });
  // Alone on its line the tag would make the words after it HTML.
  return printed.replace(/<sub>[\s\ufdd6]+/g, '<sub>').replace(/(?<![\s\ufdd6])[\s\ufdd6]+(?=<\/sub>)/g, '');
}

const altOf = (tag: string) => decodeReferences(attribute(tag, 'alt') ?? '').replace(/[[\]\\]/g, '');

function imageOf(tag: string, address: string, { imageSize }: HostOptions): string {
  imageSize?.(address, pixels(attribute(tag, 'width')), pixels(attribute(tag, 'height')));
  return `![${(attribute(tag, 'alt') ?? '').replace(/[[\]\\]/g, '')}](${address})`;
}

const pixels = (value = '') => Number(/^(\d+)(?:px)?$/i.exec(value)?.[1]) || undefined;

/** The picture for the colour scheme, else the one for all. */
function pictureOf(inner: string, scheme: Scheme, options: HostOptions): string {
  const image = inner.match(tagsOf('img'))?.[0] ?? '';
  const source = inner.match(tagsOf('source'))?.find((tag) => {
    const media = (attribute(tag, 'media') ?? '').toLowerCase().replace(/\s/g, '');
    return media.includes(`prefers-color-scheme:${scheme}`);
  });
  const address = webAddress(source && attribute(source, 'srcset')) ?? webAddress(attribute(image, 'src'));
  return address ? imageOf(image, address, options) : '';
}
