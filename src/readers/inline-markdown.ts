/** Signs that may mark up the words around them. */
export const escapeSigns = (text: string) => text.replace(/[\\`*_[\]<>&$~]/g, '\\$&');

const ADDRESS = /(?:(?<![a-z])(?:https?|ftp):\/\/|(?<![a-z\d])www\.)[^\s<>\\`]*/gi;

const SENTENCE_SIGN = /[.,:;!?'"*_~…\u3001\u3002\u2018-\u201f\uff01-\uff1f]/;
const OPENING = new Map([
  [')', '('],
  [']', '['],
  ['}', '{'],
]);
/** With its signs, the name of the longest entity. */
const ENTITY = 33;

/** The address without the signs of the sentence around it. Goes back from its end once: there may be very many. */
function trimmed(address: string): string {
  let end = address.length;
  /** How many more of a bracket close than open. */
  const surplus = new Map<string, number>();
  for (; end > 0; end--) {
    const sign = address.charAt(end - 1);
    const opening = OPENING.get(sign);
    if (opening) {
      const left = surplus.get(sign) ?? address.slice(0, end).split(sign).length - address.slice(0, end).split(opening).length;
      if (left <= 0) break;
      surplus.set(sign, left - 1);
    } else if (!SENTENCE_SIGN.test(sign)) break;
    else if (sign === ';') end -= (/&[a-z\d]+;$/i.exec(address.slice(Math.max(0, end - ENTITY), end))?.[0].length ?? 1) - 1;
  }
  return address.slice(0, end);
}

/** What a link leads to. Brackets stay where each has its partner. */
function target(address: string): string {
  const isEven = /^[^()]*(?:\([^()]*\)[^()]*)*$/.test(address);
  return `<${address.replace(/[<>\s]+/g, encodeURIComponent).replace(/[()]/g, (sign) => (isEven ? sign : sign === '(' ? '%28' : '%29'))}>`;
}

/** Words as they stand, with their web addresses as links. */
export function escapeText(text: string): string {
  if (!/www\.|:\/\//i.test(text)) return escapeSigns(text).replace(/!$/, '\\!');
  let escaped = '';
  let end = 0;
  for (const { 0: found, index } of text.matchAll(ADDRESS)) {
    const address = trimmed(found);
    // A link after it would be a picture.
    escaped += escapeSigns(text.slice(end, index)).replace(/!$/, '\\!');
    end = index + address.length;
    // Without a host it leads nowhere, and what looks like an entity would be read as one.
    if (!/^(?:[a-z]+:\/\/|www\.)[^/?#.]+/i.test(address) || /&[#a-z\d]+;/i.test(address)) escaped += unlinked(address);
    else escaped += /^www/i.test(address) ? `[${unlinked(address)}](${target(`http://${address}`)})` : `<${address}>`;
  }
  return escaped + escapeSigns(text.slice(end)).replace(/!$/, '\\!');
}

const unlinked = (address: string) => escapeSigns(address).replace(/(www)\.|(https?|ftp):\/\//gi, (found) => found.replace(/[.:]/, '\\$&'));

/**
 * What would begin a heading, a list, a quote, a table or a rule at the start of a line. Indented words would become
 * code, so their blanks are made ones that do not break.
 */
export function escapeLineStart(text: string): string {
  const [indent = ''] = /^[^\S\n]*/.exec(text) ?? [];
  const words = text
    .slice(indent.length)
    .replace(/^(\d{1,9})(?=[.)](?:\s|$))/, '$1\\')
    .replace(/^(?=#{1,6}(?:\s|$)|[-+=>|]|:(?:::?|-))/, '\\');
  return (/\t| {4}/.test(indent) ? indent.replaceAll('\t', '    ').replace(/ /g, '\u00a0') : indent) + words;
}

export const escapeLine = (text: string) => escapeLineStart(escapeText(text));

/** Plain text: its lines stay lines. */
export const paragraphs = (text: string) =>
  text
    .replace(/\r\n?/g, '\n')
    .split(/\n(?:[^\S\n]*\n)+/)
    .filter((paragraph) => paragraph.trim() !== '')
    .map((paragraph) => paragraph.replace(/^\n+|\n+$/g, '').split('\n').map(escapeLine).join('  \n'))
    .join('\n\n');

/** Markers never stand next to a blank on their inner side. */
export function emphasized(text: string, marker: '*' | '**' | '~~'): string {
  const core = text.trim();
  if (core === '') return text;
  const start = text.indexOf(core);
  return text.slice(0, start) + marker + core + marker + text.slice(start + core.length);
}

/** Marks, code, links, addresses and escaped signs, which stay whole, and single characters. */
const ATOMS = /(?:\*|~~)+|`[^`]*`|\[(?:\\.|`[^`]*`|[^[\]\\`])*\]\(<[^<>]*>\)|<[^<>\s]+>|\\.|./gsu;

const isMarks = (atom: string) => /^[*~]/.test(atom);
const isLetter = (atom: string) => /^[^\s\p{P}\p{S}]$/u.test(atom);

/** Nothing is seen of it. Beside a letter, or beside other marks, it lets marks be read as marks. */
const SEPARATOR = '<!---->';

const separated = (outer: string, inner: string) => /[a-z\d)\]]$/i.test(outer) || (isLetter(outer) && !isLetter(inner));

/**
 * Makes one line of differently set runs, each as `emphasized` gives it. Runs that look the same and follow each other become
 * one.
 */
export function joinRuns(text: string): string {
  if (!/[*~]/.test(text)) return text;
  const atoms = text.match(ATOMS) ?? [];
  let joined = '';
  let open = '';
  for (let at = 0; at < atoms.length; at++) {
    const atom = atoms[at]!;
    if (!isMarks(atom)) {
      joined += atom;
      continue;
    }
    let marks = atom;
    if (open) {
      const closing = open.match(/\*+|~~/g)!.reverse().join('');
      marks = marks.slice(closing.length);
      let next = at + 1;
      while (!marks && /^\s$/.test(atoms[next] ?? '')) next++;
      const following = marks || (isMarks(atoms[next] ?? '') ? atoms[next] : '');
      if (following === open) {
        joined += atoms.slice(at + 1, next).join('');
        at = marks ? at : next;
        continue;
      }
      joined += atoms[at - 1] === '/' ? SEPARATOR + closing : closing;
      open = '';
      // "**/*" is a pattern for files, too.
      const isPattern = atoms[at + 1] === '/' && isMarks(atoms[at + 2] ?? '');
      if (marks || isPattern || separated(atoms[at + 1] ?? '', atoms[at - 1] ?? '')) joined += SEPARATOR;
      if (!marks) continue;
    } else if (separated(atoms[at - 1] ?? '', atoms[at + 1] ?? '')) joined += SEPARATOR;
    joined += marks;
    // Otherwise it would be a pattern for files.
    if (atoms[at + 1] === '/') joined += SEPARATOR;
    open = marks;
  }
  return joined;
}

/** Escaped signs, addresses in angle brackets, and links with their words. */
const LINKS = /\\.|<((?:https?|ftp):\/\/[^<>\s]+)>|\[((?:\\.|`[^`]*`|[^[\]\\`])*)\]\(<[^<>]*>\)/gi;

/** A label is escaped text. Addresses that no browser opens leave the label alone. */
export function link(label: string, address: string): string {
  if (label.trim() === '') return '';
  if (!/^\s*(?:https?:\/\/|mailto:)/i.test(address)) return label;
  // Links can't stand within a link.
  const words = label.replace(LINKS, (found, written?: string, words?: string) => (written ? unlinked(written) : (words ?? found)));
  return `[${words}](${target(address.trim())})`;
}
