import { counted } from '@/foundation/counted';

import { distinct, hasWorked, type Outcome } from './step-kind';

/** A step that wrote or changed something that lasts. */
interface Making extends Outcome {
  op?: 'create' | 'edit';
  title?: string;
}

export const madeLabel = ({ op, title }: Making, made: string, anything: string) =>
  `${op === 'edit' ? 'Updated' : made} ${title?.trim() || anything}`;

/** Sums up several of them. `failed` stands for one that did not work. */
export function updatedLabel(steps: readonly Making[], failed: string): string {
  const worked = steps.filter(hasWorked);
  if (worked.length === 0) return failed;
  const titles = distinct(worked.map(({ title }) => title?.trim() || undefined));
  const fits = titles.length === 1 || titles.length === 2;
  return `Updated ${fits ? titles.join(' and ') : counted(Math.max(titles.length, worked.length), 'thing')}`;
}
