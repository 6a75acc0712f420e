import { fenceAfter, lineAt } from '@/foundation/fences';
import { classifyLink } from '@/media/classify-link';
import type { LinkedMedia } from '@/media/linked-media';

/** Prose, or something that a link on its own line is shown as. */
export type LinePart =
  | { type: 'text'; text: string; start: number }
  | { type: 'media'; media: LinkedMedia; start: number };

const LINK = /^!?\[([^\]\n]*)\]\(\s*<?(https?:\/\/[^\s<>)]+)>?(?:\s+"[^"\n]*")?\s*\)[ \t]*$/;
const BARE = /^<?(https?:\/\/[^\s<>]+?)[.,;:!?]*>?[ \t]*$/;
/** A few words that announce a link, as in "The talk: https://…". Lists, quotes, headings and tables are left alone. */
const LEAD_IN = /^(?![ \t]*(?:[-*+][ \t]|\d+[.)][ \t]|[>#|]))[^[\]<\n]{1,160}?:(?:\*\*|__|\*|_)?[ \t]+/;
const CLOSING_MARK = /[ \t]*[.!][ \t]*$/;

/**
 * Takes the links out of a text that stand alone on their line and can be shown. `offset` is where the text begins in the
 * reply. `held`: the text still grows, so a link on its last line waits until it is whole.
 */
export function splitMediaLines(text: string, offset = 0, held = false): LinePart[] {
  const lastLine = text.lastIndexOf('\n') + 1;
  const open = held ? openLinkAt(text.slice(lastLine)) : null;
  if (open === null && !text.includes('://')) return [{ type: 'text', text, start: offset }];

  const parts: LinePart[] = [];
  let pending = 0;
  const endProse = (end: number) => {
    if (end > pending) parts.push({ type: 'text', text: text.slice(pending, end), start: offset + pending });
  };

  let code = '';
  for (let start = 0; start < text.length; ) {
    const { line, next } = lineAt(text, start);
    const isInCode = code !== '';
    code = fenceAfter(line, code);
    const isProse = !isInCode && !code;
    if (isProse && held && start === lastLine) {
      if (open !== null) {
        endProse(start + open);
        return parts;
      }
    } else if (isProse) {
      const found = mediaIn(line);
      if (found) {
        endProse(start + found.at);
        parts.push({ type: 'media', media: found.media, start: offset + start + found.at });
        pending = next;
      }
    }
    start = next;
  }
  endProse(text.length);
  return parts;
}

/** What a line shows, and where on it the link begins. */
function mediaIn(line: string): { media: LinkedMedia; at: number } | null {
  if (!line.includes('://')) return null;
  const media = linkedMedia(line);
  if (media) return { media, at: 0 };
  const at = LEAD_IN.exec(line)?.[0].length;
  const announced = at === undefined ? null : linkedMedia(line.slice(at).replace(CLOSING_MARK, ''));
  return at === undefined || !announced ? null : { media: announced, at };
}

function linkedMedia(words: string): LinkedMedia | null {
  const [, label, target] = LINK.exec(words) ?? [];
  if (target) return classifyLink(target, label);
  const bare = BARE.exec(words)?.[1];
  return bare ? classifyLink(bare) : null;
}

/** Where a link begins that ends a growing line and may itself still grow. */
function openLinkAt(line: string): number | null {
  if (isOpenLink(line)) return 0;
  const at = LEAD_IN.exec(line)?.[0].length;
  if (at === undefined) return null;
  const rest = line.slice(at);
  return isOpenLink(rest) || isOpenLink(rest.replace(CLOSING_MARK, '')) ? at : null;
}

const OPEN_LINK = /^(?:!|!?\[[^\]\n]*(?:\](?:\([^)\n]*\)?)?)?|<?https?:\/\/[^\s<>]*>?|<)$/;

function isOpenLink(words: string): boolean {
  const link = words.replace(/[ \t]+$/, '');
  const address = link.replace(/^</, '');
  return OPEN_LINK.test(link) || (address !== '' && ['https://', 'http://'].some((start) => start.startsWith(address)));
}
