import { decodeText } from '@/foundation/codecs';
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import type { PageContent } from './contents';
import { formulaSigns } from './formula-signs';
import { Page } from './page';
import { readInTime } from './read-in-time';
import { plainParagraph, StyledWords, type WordLook } from './styled-words';
import type { XmlElement } from './xml';

/** Groups that begin with these hold no words of the document. */
const UNSEEN: ReadonlySet<string> = new Set(
  `fonttbl colortbl stylesheet info pict object header headerl headerr headerf footer footerl footerr footerf footnote
  themedata colorschememapping datastore latentstyles listtable listoverridetable rsidtbl generator xmlnstbl fldinst bkmkstart
  bkmkend nonshppict shprslt mmathPr mmathPict`.split(/\s+/),
);

const CHARACTERS = new Map([
  ['tab', ' '],
  ['emdash', '\u2014'],
  ['endash', '\u2013'],
  ['lquote', '\u2018'],
  ['rquote', '\u2019'],
  ['ldblquote', '\u201c'],
  ['rdblquote', '\u201d'],
  ['bullet', '\u2022'],
  ['emspace', ' '],
  ['enspace', ' '],
]);

/** Paragraphs that follow each other: those of the text, or those of a box in it. */
class Flow {
  words = new StyledWords();
  length = 0;
}

const elementOf = (name: string): XmlElement => ({ name, attributes: new Map(), children: [] });

/** What holds within a group. */
interface State extends WordLook {
  skip: boolean;
  /** It is passed over by older programs only: a box of text or a formula in it is seen. */
  isForNewer: boolean;
  flow: Flow;
  /** The part of a formula that is being read. */
  formula?: XmlElement;
  /** How many characters stand in for each Unicode one, for programs that know none. */
  fallback: number;
  font?: number;
}

/** The encodings of fonts, by their number in Windows. Others are written as the document is. */
const CHARSETS = new Map([
  [77, 'macintosh'],
  [128, 'shift_jis'],
  [129, 'euc-kr'],
  [134, 'gbk'],
  [136, 'big5'],
  [161, 'windows-1253'],
  [162, 'windows-1254'],
  [163, 'windows-1258'],
  [177, 'windows-1255'],
  [178, 'windows-1256'],
  [186, 'windows-1257'],
  [204, 'windows-1251'],
  [222, 'windows-874'],
  [238, 'windows-1250'],
]);

/** Code pages that are called otherwise than after their number. */
const CODE_PAGES = new Map([
  [866, 'ibm866'],
  [932, 'shift_jis'],
  [936, 'gbk'],
  [949, 'euc-kr'],
  [950, 'big5'],
  [10000, 'macintosh'],
  [65001, 'utf-8'],
]);

/** Bytes that follow each other, as a character may take several. Lines end anywhere. */
const BYTES = /(?:\\'[\da-f]{2}[\r\n]*){1,4096}/iy;

const LONGEST_WORD = 47;

const PLAIN = /[^\\{}\r\n]+/y;

const inLine = (text: string) => text.replace(/[\r\n]/g, ' ');

/** After so many, the app may do something else. */
const STEPS = 4096;

class RtfReader {
  readonly page = new Page();
  private state: State = { skip: false, isForNewer: false, flow: new Flow(), fallback: 1 };
  /** With how many groups share each, as there may be millions. */
  private readonly outer: { state: State; groups: number }[] = [];
  private toDrop = 0;
  private encoding = 'windows-1252';
  private font?: number;
  private readonly fonts = new Map<number | undefined, string | undefined>();

  constructor(private readonly text: string) {}

  *readAll(): Generator<void, void> {
    for (let at = 0, steps = 1; at < this.text.length && !this.page.clipped; steps++) {
      at = this.step(at);
      if (steps % STEPS === 0) yield;
    }
  }

  /** Reads what begins here and gives where it ends. */
  step(at: number): number {
    switch (this.text[at]) {
      case '{':
        this.open();
        return at + 1;
      case '}':
        this.close();
        return at + 1;
      case '\\':
        return this.control(at + 1);
      case '\r':
      case '\n':
        return at + 1;
      default:
        return this.plain(at);
    }
  }

  private open() {
    const last = this.outer.at(-1);
    if (last?.state === this.state) last.groups++;
    else this.outer.push({ state: this.state, groups: 1 });
  }

  private close() {
    const last = this.outer.at(-1);
    if (!last) return;
    const { flow, formula } = this.state;
    if (flow !== last.state.flow) this.endParagraph();
    this.state = last.state;
    if (--last.groups === 0) this.outer.pop();
    if (formula && !this.state.formula) this.add(formulaSigns(formula));
  }

  private plain(at: number): number {
    PLAIN.lastIndex = at;
    PLAIN.test(this.text);
    const end = PLAIN.lastIndex;
    if (!this.state.skip) {
      const dropped = Math.min(this.toDrop, end - at);
      this.toDrop -= dropped;
      this.add(this.text.slice(at + dropped, end));
    }
    return end;
  }

  private say(character: string) {
    if (this.state.skip) return;
    if (this.toDrop > 0) this.toDrop--;
    else this.add(character);
  }

  private add(text: string) {
    const { flow, formula } = this.state;
    if (formula) formula.children.push(text);
    else flow.words.add(text, this.state);
    flow.length += text.length;
    // Writing a paragraph that no page holds would only take time.
    if (flow.length > LIMITS.pageText) this.page.clipped = true;
  }

  private endParagraph() {
    if (!this.state.skip) this.finish();
  }

  /** What was read so far is a paragraph. */
  private finish() {
    const { flow } = this.state;
    if (!this.page.clipped) this.page.add(plainParagraph(flow.words.markdown));
    flow.words = new StyledWords();
    flow.length = 0;
  }

  /** A cut file leaves its groups open. */
  end() {
    while (this.outer.length > 0) this.close();
    this.finish();
  }

  private control(at: number): number {
    const sign = this.text[at];
    if (sign === undefined) return at;
    if (/[a-z]/i.test(sign)) return this.word(at);
    if (sign === "'") return this.encoded(at - 1);
    if (sign === '*') this.set({ skip: true, isForNewer: this.state.isForNewer || !this.state.skip });
    else if (sign === '~') this.say('\u00a0');
    else if (/[\\{}]/.test(sign)) this.say(sign);
    else if (/[\r\n]/.test(sign)) this.endParagraph();
    return at + 1;
  }

  private encoded(at: number): number {
    BYTES.lastIndex = at;
    const written = BYTES.exec(this.text)?.[0] ?? "\\'3f";
    let end = at + written.length;
    if (this.state.skip) return end;
    const bytes = written.split("\\'").slice(1).map((digits) => parseInt(digits, 16));
    const dropped = Math.min(this.toDrop, bytes.length);
    this.toDrop -= dropped;
    const encoding = this.fonts.get(this.state.font ?? this.font) ?? this.encoding;
    const decode = () => decodeText(Uint8Array.from(bytes.slice(dropped)), encoding);
    let text = decode();
    if (text.endsWith('\ufffd')) {
      // The second byte may stand there as the letter that it is elsewhere, or in the next run.
      const next = this.text.charAt(end);
      if (/[^\\{}\r\n]/.test(next)) {
        bytes.push(next.charCodeAt(0));
        end += 1;
      } else if (this.text.startsWith("\\'", end) && bytes.length > 1) {
        bytes.pop();
        end = at + written.lastIndexOf("\\'");
      }
      text = decode();
    }
    this.add(inLine(text));
    return end;
  }

  private set(change: Partial<State>) {
    this.state = { ...this.state, ...change };
  }

  private word(at: number): number {
    const [written, name = '', digits] = /^([a-z]+)(-?\d+)? ?/i.exec(this.text.slice(at, at + LONGEST_WORD))!;
    const end = at + written.length;
    const number = digits === undefined ? undefined : Number(digits);
    if (UNSEEN.has(name)) this.set({ skip: true, isForNewer: false });
    else if (CHARACTERS.has(name)) this.say(CHARACTERS.get(name)!);
    // Raw bytes, in which every sign may stand.
    else if (name === 'bin') return end + Math.max(0, number ?? 0);
    else this.follow(name, number);
    return end;
  }

  private follow(name: string, number: number | undefined) {
    // The parts of a formula are called as in other files of office programs.
    if (this.state.formula && name.startsWith('m')) {
      this.openPart(name);
      return;
    }
    switch (name) {
      case 'shptxt':
      case 'dptxbxtext':
        if (this.state.isForNewer) this.set({ skip: false, isForNewer: false, flow: new Flow() });
        break;
      case 'moMath':
        if (this.state.isForNewer) this.set({ skip: false, isForNewer: false, formula: elementOf('m:oMath') });
        break;
      case 'par':
      case 'sect':
      case 'page':
      case 'row':
        this.endParagraph();
        break;
      // The numbers of two cells must not become one.
      case 'cell':
      case 'nestcell':
        if (!this.state.skip) this.add(' ');
        break;
      case 'line':
        this.say('\n');
        break;
      case 'u':
        if (number === undefined) break;
        this.say(inLine(String.fromCharCode(number)));
        if (!this.state.skip) this.toDrop = this.state.fallback;
        break;
      case 'uc':
        if (number !== undefined) this.set({ fallback: number });
        break;
      case 'ansicpg':
        if (number !== undefined) this.encoding = CODE_PAGES.get(number) ?? `windows-${number}`;
        break;
      case 'deff':
        this.font = number;
        break;
      case 'f':
        this.set({ font: number });
        break;
      case 'fcharset':
        this.fonts.set(this.state.font, CHARSETS.get(number ?? 0));
        break;
      case 'b':
        this.set({ bold: number !== 0 });
        break;
      case 'i':
        this.set({ italic: number !== 0 });
        break;
      case 'strike':
        this.set({ struck: number !== 0 });
        break;
      case 'super':
      case 'sub':
      case 'nosupersub':
        this.set({ shift: name === 'nosupersub' || number === 0 ? undefined : name === 'sub' ? 'sub' : 'sup' });
        break;
      case 'up':
      case 'dn':
        this.set({ shift: number === 0 ? undefined : name === 'dn' ? 'sub' : 'sup' });
        break;
      case 'plain':
        this.set({ bold: false, italic: false, struck: false, shift: undefined });
    }
  }

  /** Only the first word of a group names a part. Those after it say how it looks. */
  private openPart(name: string) {
    const { state, outer } = this;
    if (outer.at(-1)?.state !== state || outer.length > LIMITS.xmlDepth) return;
    const part = elementOf(`m:${name.slice(1)}`);
    state.formula!.children.push(part);
    this.set({ formula: part });
  }
}

function* rtfPage(text: string): Generator<void, PageContent> {
  if (!/^\s*\{\\rtf/.test(text)) throw new FileProblem('damaged', 'Not a Rich Text document.');
  const reader = new RtfReader(text);
  yield* reader.page.gather(reader.readAll());
  reader.end();
  return reader.page.content();
}

/** Each character of the text is one byte. */
export const readRtf = (text: string): Promise<PageContent> => readInTime(rtfPage(text));
