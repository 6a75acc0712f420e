import type { HunkLine } from '@/readers/contents';

/** Signs that would end a line early, or turn the order of its letters so that code reads as other code. */
const MISLEADING = /[\r\v\f\u0085\u2028\u2029]|([\u202a-\u202e\u2066-\u2069])/g;

/** A line as it is drawn. Every line of a file takes exactly one, or the numbers beside them would shift. */
export const shownText = (text: string) =>
  text.replace(/\t/g, '    ').replace(MISLEADING, (_, turn?: string) => (turn ? '\ufffd' : ' ')) || ' ';

export const MARKS: Record<HunkLine['kind'], string> = { added: '+', removed: '−', context: ' ' };
