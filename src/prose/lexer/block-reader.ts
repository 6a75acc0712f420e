import { Tokenizer, type Tokens } from 'marked';

import { countCells } from './cells';

/** A head, the row below it, and the rows whose cells stand between bars, as all of them do when the head's do. */
const BARRED = /^( *\|[^\n]*)(\n {0,3}\|?[ \t]*:?-[ \t:|-]*)((?:\n *\|[^\n]*)*)(?=\n|$)/;

/** Words that no heading has: a sentence, a bold word, or more than fits. Then the dashes below them are a rule. */
const NO_HEADING = /[.!?\u2026:;,\u3002\uff01\uff1f\uff1a][*_)"'\u201d\u2019]*$|\*\*|^[^]{60}/;

/** Reads tables and rules as replies write them. */
export class BlockReader extends Tokenizer {
  /** What goes on right below the last row is none, and the row below the head may have too few columns or too many. */
  override table(source: string): Tokens.Table | undefined {
    if (!/^ *\|/.test(source)) return super.table(source);
    const [rows, head = '', below = '', rest = ''] = BARRED.exec(source) ?? [];
    if (rows === undefined) return super.table(source);
    const [columns, marked] = [countCells(head), countCells(below.trim())];
    const more = marked < columns ? `${below.trimEnd().endsWith('|') ? '' : '|'}${'---|'.repeat(columns - marked)}` : '';
    const shown = marked > columns ? `${head.trimEnd().replace(/\|$/, '')}${'| '.repeat(marked - columns)}|` : head;
    const table = super.table(shown + below.trimEnd() + more + rest);
    if (!table) return undefined;
    const gaps = /^\n+/.exec(source.slice(rows.length))?.[0] ?? '';
    return { ...table, raw: rows + gaps.slice(0, 1) };
  }

  override lheading(source: string): Tokens.Heading | undefined {
    const heading = super.lheading(source);
    return heading?.depth === 2 && NO_HEADING.test(heading.text) && /\n {0,3}---[ \t]*\n*$/.test(heading.raw) ? undefined : heading;
  }
}
