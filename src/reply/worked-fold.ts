import { shortDuration } from '@/code/step-words/short-duration';
import type { Phase } from '@/message/phases';

import type { RenderItem } from './render-item';
import { isWork } from './step-kinds';

/** The work of a finished reply, put away behind one row. */
export interface Fold {
  /** What the row says. */
  label: string;
  work: readonly RenderItem[];
  /** The keys of `work`. */
  keys: ReadonlySet<string>;
}

const VERBS = [
  'Worked',
  'Cooked',
  'Tinkered',
  'Korvued',
  'Pondered',
  'Noodled',
  'Puttered',
  'Rummaged',
  'Dug in',
  'Crunched',
  'Schemed',
  'Brewed',
  'Wrangled',
  'Mulled it over',
] as const;

/** The same reply always gets the same verb. */
function verbFor(messageId: string): string {
  let hash = 0;
  for (let index = 0; index < messageId.length; index += 1) hash = (hash * 31 + messageId.charCodeAt(index)) | 0;
  return VERBS[Math.abs(hash) % VERBS.length] ?? VERBS[0];
}

export function workedLabel(durationMs: number | undefined, messageId = ''): string {
  const verb = verbFor(messageId);
  return durationMs === undefined ? verb : `${verb} for ${shortDuration(durationMs)}`;
}

interface Reply {
  content: string;
  phases: readonly Phase[];
  status: string | undefined;
  durationMs: number | undefined;
  messageId: string;
}

/** What of a reply is folded away. Null when it has not finished, or when there is too little work to be worth it. */
export function foldWork(plan: readonly RenderItem[], reply: Reply): Fold | null {
  const { content, phases, status, durationMs, messageId } = reply;
  if (status !== 'complete' && status !== 'stopped') return null;
  const answer = answerStart(content, phases);
  if (!content.slice(answer).trim()) return null;

  const work = plan.filter((item) =>
    item.type === 'run' ? !item.live && item.phases.length > 0 : item.type === 'text' && item.start < answer,
  );
  if (work.length < 2) return null;
  return { label: workedLabel(durationMs, messageId), work, keys: new Set(work.map(({ key }) => key)) };
}

/** A closing remark gives way to the longer text before it when at most this many phases lie between them. */
const MOST_PHASES_BETWEEN = 4;
const REMARK_MAX = 260;
const LEAD_MIN = 180;
const LEAD_RATIO = 1.5;

interface Segment {
  start: number;
  end: number;
}

/** Where in the text the answer begins: after the last work, unless only a short remark follows that. */
export function answerStart(content: string, phases: readonly Phase[]): number {
  const boundaries = phases
    .filter(isWork)
    .map(({ contentOffset = content.length }) => Math.min(contentOffset, content.length))
    .sort((one, other) => one - other);
  const starts = [0, ...boundaries];
  const segments = starts
    .map((start, index): Segment => ({ start, end: boundaries[index] ?? content.length }))
    .filter(({ start, end }) => content.slice(start, end).trim() !== '');

  const tail = segments.at(-1);
  const lead = segments.at(-2);
  if (!tail) return content.length;
  if (!lead) return tail.start;

  const between = boundaries.filter((boundary) => boundary >= lead.end && boundary <= tail.start).length;
  const remark = content.slice(tail.start, tail.end).trim();
  const said = content.slice(lead.start, lead.end).trim();
  const givesWay =
    between <= MOST_PHASES_BETWEEN &&
    isRemark(remark) &&
    said.length >= LEAD_MIN &&
    said.length >= LEAD_RATIO * remark.length;
  return givesWay ? lead.start : tail.start;
}

/** A few plain sentences, without headings, code, tables or lists. */
function isRemark(text: string): boolean {
  if (text.length > REMARK_MAX || text.includes('```')) return false;
  if (/^#{1,6}\s/m.test(text) || /^\s*\|/m.test(text)) return false;
  return (text.match(/^\s*(?:[-*+]|\d+[.)])\s/gm)?.length ?? 0) < 2;
}
