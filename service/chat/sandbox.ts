import path from 'node:path';

import type { MutationContext } from '../backend/functions';
import { table } from '../backend/tables';
import type { Entry } from '../replies/samples/archives';
import { typeOf } from '../replies/samples/files';

/** A run of code in the assistant's sandbox. */
type Run = {
  id: string;
  state: 'running' | 'done';
  code: string;
  ok?: boolean;
  output?: string;
  result?: string;
  error?: string;
  fresh?: boolean;
  skipped?: { path: string; size: number; reason?: string }[];
};

export const runs = table<Run>('runs');

type Script = Omit<Run, 'id' | 'state' | 'output'> & {
  /** What it prints, line by line in equal times. */
  prints?: string[];
  takes: number;
};

/** Gives the id under which the run can be followed. */
export function startRun(ctx: MutationContext, { code, fresh, prints = [], takes, ...end }: Script): string {
  const { id } = ctx.db.add(runs, { state: 'running', code, fresh });
  for (const [place, line] of prints.entries()) {
    ctx.after((takes * (place + 1)) / (prints.length + 1), ({ db }) => db.change(runs, id, { output: `${db.get(runs, id)?.output ?? ''}${line}\n` }));
  }
  ctx.after(takes, ({ db }) => db.change(runs, id, { state: 'done', ...end }));
  return id;
}

/** Stores files as a run leaves them in its folder, and gives them as a reply hands them over. */
export const leaveFiles = ({ files }: MutationContext, entries: readonly Entry[]) =>
  entries.map(([place, content]) => {
    const bytes = Buffer.from(content);
    const type = typeOf(place);
    return { name: path.basename(place), path: `/mnt/data/${place}`, type, size: bytes.length, url: files.url(files.store(type, bytes)) };
  });
