import { inWrittenOrder } from '@/foundation/written-order';
import type { HunkLine } from '@/readers/contents';

/** Signs that would end a line early. */
const LINE_ENDS = /[\r\v\f\u0085\u2028\u2029]/g;

/** A line as it is drawn. Every line of a file takes exactly one, or the numbers beside them would shift. */
export const shownText = (text: string) =>
  inWrittenOrder(text).replace(/\t/g, '    ').replace(LINE_ENDS, ' ') || ' ';

export const MARKS: Record<HunkLine['kind'], string> = { added: '+', removed: '−', context: ' ' };
