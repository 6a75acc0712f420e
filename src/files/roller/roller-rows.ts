import {
  BULLET,
  FENCE,
  HEADING,
  NUMBERED,
  QUOTE,
  RULE,
  rollerLine,
  shortened,
  TABLE_DIVIDER,
  tableRow,
  withoutClosing,
} from '../peeks/document-peek';
import { inlineRuns, LINE_WIDTH, wrapRuns, type Run } from './inline-runs';

interface SourceLook {
  kind: 'source';
  /** Of the line, counted from 1. */
  number: number;
  text: string;
}

export interface ProseLook {
  kind: 'heading' | 'item' | 'quote' | 'code' | 'text' | 'blank';
  runs?: Run[];
  /** Of an item: "•", or its number with a full stop. */
  marker?: string;
  /** The row goes on with the line of the row above. */
  continued?: true;
}

export type RowLook = SourceLook | ProseLook;

/** What the lines before tell of the next one. */
export interface ProseState {
  fenced: boolean;
  blank: boolean;
}

/** Turns one line, counted from 0, into rows. */
export type RowMaker = (line: string, number: number, prose: ProseState) => RowLook[];

export const createProseState = (): ProseState => ({ fenced: false, blank: true });

/** A marker takes the room of some characters. */
const ITEM_WIDTH = 43;
/** No window is wide enough to show more of a line of code. */
const LONGEST_SOURCE = 400;

export const sourceRows = (line: string, number: number): RowLook[] => [
  { kind: 'source', number: number + 1, text: rollerLine(line.slice(0, LONGEST_SOURCE)) },
];

function wrapped(kind: 'item' | 'quote' | 'text', runs: readonly Run[], width: number, marker?: string): ProseLook[] {
  return wrapRuns(runs, width).map((line, index) =>
    index > 0 ? { kind, runs: line, continued: true } : { kind, runs: line, ...(marker && { marker }) },
  );
}

/** Reads a Markdown text line by line. */
export function documentRows(source: string, _number: number, prose: ProseState): RowLook[] {
  const line = shortened(source.replace(/\r$/, ''));
  if (FENCE.test(line)) {
    prose.fenced = !prose.fenced;
    return [];
  }
  if (prose.fenced) {
    prose.blank = false;
    return [{ kind: 'code', runs: [{ text: rollerLine(line.slice(0, LONGEST_SOURCE)), code: true }] }];
  }
  if (line.trim() === '' || RULE.test(line) || TABLE_DIVIDER.test(line)) {
    const isFirst = !prose.blank;
    prose.blank = true;
    return isFirst ? [{ kind: 'blank' }] : [];
  }
  prose.blank = false;

  const heading = HEADING.exec(line);
  if (heading) {
    const runs = inlineRuns(withoutClosing(heading[1]!));
    return runs.length > 0 ? [{ kind: 'heading', runs }] : [];
  }
  const bullet = BULLET.exec(line);
  if (bullet) return wrapped('item', inlineRuns(bullet[1]!), ITEM_WIDTH, '•');
  const numbered = NUMBERED.exec(line);
  if (numbered) return wrapped('item', inlineRuns(numbered[2]!), ITEM_WIDTH, `${numbered[1]}.`);
  const quote = QUOTE.exec(line);
  if (quote) return wrapped('quote', inlineRuns(quote[1]!), LINE_WIDTH);
  const runs = line.trim().startsWith('|') ? [{ text: tableRow(line) }] : inlineRuns(line);
  return wrapped('text', runs, LINE_WIDTH);
}
