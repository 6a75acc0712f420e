import { Fragment, type Mark } from 'prosemirror-model';

import { lex } from '@/prose/lexer/lex';
import { definitionsOf } from '@/prose/lexer/lex-on';
import { displayMath } from '@/prose/markup-text';

import { createBook, readChapter } from '../read';
import { schema } from '../schema';
import { looksLikeCode } from './looks-like-code';

const { nodes, marks } = schema;

const textIn = (text: string, active: readonly Mark[] = []) => (text ? schema.text(text, active) : null);

const letters = (text: string) => text.replace(/\s/g, '');

/** Whether signs became a look. An address, a tag or an indent may stand in any text. */
function isMarkdown(text: string, blocks: Fragment): boolean {
  let found = letters(blocks.textBetween(0, blocks.size)) !== letters(text);
  blocks.descendants((node) => void (found ||= marks.math!.isInSet(node.marks) !== undefined));
  return found;
}

/** The lines of a text stay lines, though Markdown would join them. */
const withOwnLines = (text: string) =>
  lex(text).map(({ type, raw }) => (type === 'paragraph' && !displayMath(raw) ? raw.replace(/(?<=[^\s\\])\n(?=\S)/g, '\n\n') : raw)).join('');

function readMarkdown(source: string): Fragment | null {
  // A piece of a sentence keeps the blanks at its ends.
  const text = source.includes('\n') ? withOwnLines(source) : source.trim();
  const start = Math.max(0, source.indexOf(text));
  const book = createBook();
  book.definitions = definitionsOf(text);
  const { blocks } = readChapter(book, text, 0, text.length);
  if (!isMarkdown(text, blocks)) return null;
  const [words] = blocks.content;
  if (blocks.childCount > 1 || words!.type !== nodes.paragraph) return blocks;
  const blanks = [source.slice(0, start), source.slice(start + text.length)].map((blank) => Fragment.from(textIn(blank)));
  return Fragment.from(words!.copy(blanks[0]!.append(words!.content).append(blanks[1]!)));
}

interface Place {
  /** The looks that letters typed there would have. */
  active: readonly Mark[];
  isAmongWords: boolean;
}

/** Text as blocks: Markdown as what it means, code as code, and each line of any other text as a paragraph. */
export function readText(source: string, { active, isAmongWords }: Place): Fragment {
  const text = source.replace(/\r\n?/g, '\n');
  if (looksLikeCode(text)) return Fragment.from(nodes.code_block!.create(null, textIn(text.replace(/^(?:[ \t]*\n)+/, '').trimEnd())));

  const lines = text.split('\n').filter((line) => line.trim());
  const markdown = readMarkdown(text);
  // "- 5" in the middle of a sentence is no list.
  const isMereSign = isAmongWords && lines.length === 1 && markdown?.firstChild!.type !== nodes.paragraph;
  if (markdown && !isMereSign) return markdown;
  return Fragment.from(lines.map((line) => nodes.paragraph!.create(null, textIn(lines.length > 1 ? line.trim() : line, active))));
}
