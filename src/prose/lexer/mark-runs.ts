/** A run of stars or tildes, or a pair of underscores around a name. */
export interface MarkRun {
  index: number;
  text: string;
  /** Part of a sum, a pattern or a name, and no mark. */
  isLiteral?: boolean;
  opens?: boolean;
  closes?: boolean;
  /** Where the letter stands that keeps the run from opening or closing by the rules of Markdown, though readers expect it to. */
  hindrance?: number;
}

const inside = (text: string) =>
  text.startsWith('\\') ? '%%' : text.charAt(0) + 'x'.repeat(text.length - 2) + text.charAt(text.length - 1);

/** Code spans, the addresses of links and escaped signs, in which marks mean nothing. */
const UNREAD = /(?<!`)(`+)(?!`)(?:[^`\n]|(?!\1(?!`))`|\n(?![ \t]*\n))+?(?<!`)\1(?!`)|\]\(<[^<>\n]*>\)|\]\([^()\s]*(?:\([^()\s]*\)[^()\s]*)*\)|\\[^\sa-z\d]/gi;

/** Letters in place of what is not read for marks. Its ends stay, as they tell whether marks beside them open or close. */
export const onlyMarks = (text: string) => (/[`\\]|\]\(/.test(text) ? text.replace(UNREAD, inside) : text);

/**
 * Finds the first mark that may not be what Markdown takes it for. Most texts have none, and are spared the closer look:
 * a single tilde, a pattern, a name, and marks that have neither a blank nor a plain sign on their outer side.
 */
const DOUBTFUL =
  /~(?<!~~)(?!~)|__(?:(?=[a-z])|(?<![\w_]__))|\*(?<=[\s(]\*)[,)]|\*\*(?=\S)(?<=[:\uff1a] \*\*)(?<=\*\*[^*\n]* \*\*)|\*\/\*|[*~](?![*~])(?<=[^\s*~][*~]+)(?:(?<=[a-z\d)\]]\*+)[a-z\d(]|(?<=\/\*+)[/.]|(?<=\(\*+)[a-z_]\w*[),]|(?<=[^\s\w([{][*~]+)[^\s!-/:-@[-`{-~]|(?<=[\u1100-\uffff][*~]+)[^\s\w*~]|[\u2018-\u201f\u3000-\u303f\uff01-\uff60])/i;

export const hasDoubtfulMarks = (text: string) => DOUBTFUL.test(text);

const PARTS = /\n(?=[ \t>]*(?:\n|[-*+] |\d+[.)] |#{1,6} |\|))|\*+|~+|_{2,}/g;

/** Room to write in: "Name: ____", "20__", "__/__/____". A line of nothing else is a rule. */
const BLANK_TO_FILL = /(?<=^|[\s/($\u20ac\u00a3#\u2013-])_{2,}(?=$|[\s/.,;:)\]\u2013-])|(?<![\w_])_{4,}(?![\w*`"'([\u201c\u2018])/y;
const isRule = (text: string, index: number, end: number) => /(?:^|\n)[ \t]*$/.test(text.slice(Math.max(0, index - 4), index)) && /^[ \t]*(?:\n|$)/.test(text.slice(end, end + 4));

/** "SELECT *, COUNT(*)": no words begin like this, and the next star ends none. */
function isAllColumns(text: string, index: number): boolean {
  if (!/(?:\w\(\*\)|\s\*,)$/.test(text.slice(Math.max(0, index - 2), index + 2))) return false;
  const next = text.indexOf('*', index + 1);
  return next < 0 || text.slice(index, next).includes('\n') || /^(?:\(|\w\*\w)/.test(text.slice(next - 1, next + 2));
}

const isSign = (character: string) => /[\p{P}\p{S}]/u.test(character);
const isWord = (character: string) => /\w/.test(character);
/** Letters of Chinese, Japanese and Korean, which put no blanks between words or none before endings. */
const isDense = (character: string) => /[\u1100-\u11ff\u3005-\u3007\u3040-\u30ff\u3130-\u318f\u3400-\u9fff\uac00-\ud7af\uf900-\ufaff\uff66-\uff9f]/.test(character);
const isFullWidth = (character: string) => /[\u2018-\u201f\u3000-\u303f\uff01-\uff60]/.test(character);
const BEGINS_WORDS = /[\p{Ps}\p{Pi}]/u;
const ENDS_WORDS = /[\p{Pe}\p{Pf}.,:;!?\u3001\u3002\uff01\uff0c\uff0e\uff1a\uff1b\uff1f]/u;

/** Names that programs write between double underscores. */
const DUNDERS: ReadonlySet<string> = new Set(
  `all author bool call class contains copy del delitem dict dir dirname doc enter eq exit file filename fixtures getattr
  getitem hash init int iter len main mocks module name new next proto pycache repr set setattr setitem slots snapshots
  str tests typename version`.split(/\s+/),
);

const NAME_IN_UNDERSCORES = /__([a-z][a-z\d]*(?:_[a-z\d]+)*)__(?=(\.[a-z]|[/\\(])?)/iy;

const characterBefore = (text: string, index: number) => {
  const last = text.charAt(index - 1);
  return /[\udc00-\udfff]/.test(last) ? text.slice(Math.max(0, index - 2), index) : last;
};

/**
 * The marks of a text as a reader takes them. Stars in sums and patterns, and underscores around the name of a file,
 * neither open nor close.
 */
export function* markRuns(source: string): Generator<MarkRun> {
  const text = onlyMarks(source);
  const open = new Set<string>();
  const parts = new RegExp(PARTS);
  let found;
  while ((found = parts.exec(text))) {
    const { 0: run, index } = found;
    if (run === '\n') {
      open.clear();
      continue;
    }
    const end = index + run.length;
    const before = characterBefore(text, index);
    const after = String.fromCodePoint(text.codePointAt(end) ?? 32);

    if (run.startsWith('_')) {
      BLANK_TO_FILL.lastIndex = index;
      if (BLANK_TO_FILL.test(text) && !isRule(text, index, end)) {
        yield { index, text: run, isLiteral: true };
        continue;
      }
      if (run !== '__') continue;
      NAME_IN_UNDERSCORES.lastIndex = index;
      const name = isWord(before) ? null : NAME_IN_UNDERSCORES.exec(text);
      if (!name || !(name[2] || /[./\\]/.test(before) || DUNDERS.has(name[1]!.toLowerCase()))) continue;
      yield { index, text: run, isLiteral: true };
      yield { index: index + name[0].length - 2, text: run, isLiteral: true };
      parts.lastIndex = index + name[0].length;
      continue;
    }
    if ((run === '*' && isAllColumns(text, index)) || isLiteral(run, before, after, text.slice(end, end + 40), open)) {
      yield { index, text: run, isLiteral: true };
      continue;
    }

    const [spaceBefore, spaceAfter] = [!before.trim(), !after.trim()];
    const [signBefore, signAfter] = [isSign(before), isSign(after)];
    const isOpen = open.has(run) || (run === '***' && open.size > 0);
    let [opens, closes] = [
      !spaceAfter && (!signAfter || spaceBefore || signBefore),
      !spaceBefore && (!signBefore || spaceAfter || signAfter),
    ];
    let hindrance: number | undefined;
    // The blank in "**Note: **this" belongs behind the words.
    if (isOpen && run === '**' && spaceBefore && !spaceAfter && /[:\uff1a] $/.test(text.slice(Math.max(0, index - 2), index))) {
      yield { index: index - 1, text: ' ', isLiteral: true };
      [opens, closes] = [false, true];
    }
    if (isOpen && !closes && !spaceBefore && !BEGINS_WORDS.test(before)) {
      closes = true;
      hindrance = end;
    } else if (!isOpen && !opens && !spaceAfter && !ENDS_WORDS.test(after) && (isDense(before) || isFullWidth(after))) {
      opens = true;
      hindrance = index - 1;
    }
    if (isOpen && closes) {
      if (run === '***') open.clear();
      else open.delete(run);
    } else if (opens) open.add(run);
    yield { index, text: run, opens, closes, hindrance };
  }
}

function isLiteral(run: string, before: string, after: string, next: string, open: ReadonlySet<string>): boolean {
  if (run === '~') return true;
  if (!run.startsWith('*') || run.length > 2) return false;
  if (/\d/.test(before) && /\d/.test(after)) return true;
  // Folders in a pattern: "src/**/*.ts".
  if ((before === '/' && /[/.]/.test(after)) || /^\/\*(?!\*)/.test(next)) return true;
  if (open.has(run)) return false;
  // What a function is called with: "f(**options)".
  if (before === '(') return /^[a-z_]\w*[),]/i.test(next);
  if (!/[a-z\d)\]]/i.test(before)) return false;
  // "width*height" and "x**2", but not "H**2**O".
  return run === '*' ? /[a-z\d(]/i.test(after) : /^\d+(?!\d|\*\*)/.test(next);
}
