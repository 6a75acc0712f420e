import fs from 'node:fs';
import path from 'node:path';

import { HttpError } from '../../web/http';
import type { Computer } from '../computer';
import { pullOf } from './pull';
import { endure } from './trouble';

/** What "git diff" says of the pull request, in three pages. */
const PAGES = [1, 2, 3].map((number) => fs.readFileSync(path.join(import.meta.dirname, `page-${number}.diff`), 'utf8'));

/** The changes as the computer itself has them. */
export const previewDiff = () => ({ sources: [{ kind: 'branch-range', diff: PAGES.join(''), truncated: false }] });

const HUGE_LINES = 60_000;

/** A new file of 3 MB. */
function hugePage(): string {
  const lines = Array.from({ length: HUGE_LINES }, (_, index) => `+export const sailing${index} = 'from the harbour to island';\n`);
  return `diff --git a/src/all-sailings.ts b/src/all-sailings.ts\nnew file mode 100644\nindex 0000000..1111111\n--- /dev/null\n+++ b/src/all-sailings.ts\n@@ -0,0 +1,${HUGE_LINES} @@\n${lines.join('')}`;
}

/** A page of changes, as the relay passes it on. */
export async function pullPatch({ cursor }: { cursor?: unknown }, computer: Computer) {
  const { trouble, huge } = computer.transact(pullOf);
  if (trouble === 'busy') throw new HttpError(429, 'The computer is busy.');
  if (trouble === 'noPatches') throw new HttpError(404, 'The relay passes on no such thing.');
  await endure(trouble, computer);

  const pages = huge ? [hugePage(), ...PAGES] : PAGES;
  const index = Number(cursor ?? 0);
  const patch = pages[index];
  if (patch === undefined) throw new HttpError(400, 'There is no such page.');
  return { patch, truncated: false, ...(index + 1 < pages.length && { nextCursor: String(index + 1) }) };
}
