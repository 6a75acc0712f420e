/*
 * Describes a look into a file, either reading it or searching in it. Anything not recorded as a
 * read, a missing `op` included, is told as a search.
 */
import IconFileTextFilled from '@tabler/icons-react-native/IconFileTextFilled';

import { counted } from '@/foundation/counted';
import { number, text } from '@/foundation/readers';

import { oneOf } from '../readers/tolerant';
import { distinct, stepKind, type Raw } from './step-kind';

const fileOp = oneOf('search', 'read');

export const file = stepKind({
  read: (raw: Raw) => ({
    op: fileOp(raw.op),
    name: text(raw.name),
    query: text(raw.query),
    matches: number(raw.matches),
  }),
  glyph: { sf: 'doc.text.fill', fallback: IconFileTextFilled },
  doing: ({ op }) => (op === 'read' ? 'Reading a file' : 'Searching a file'),
  done: ({ op, name = 'a file' }) => `${op === 'read' ? 'Read' : 'Searched'} ${name}`,
  all(steps) {
    // Steps without a name drop out here, and repeated names count once.
    const names = distinct(steps.map(({ name }) => name));
    // Three steps on a.txt give "Looked through a.txt", two different names give a count, and no
    // name at all gives "a file".
    return `Looked through ${names.length > 1 ? counted(names.length, 'file') : (names[0] ?? 'a file')}`;
  },
  stacks: true,
  runs: true,
  isLight: true,
});
