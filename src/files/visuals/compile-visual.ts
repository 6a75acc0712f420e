import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { loadSourceTransformer } from '@/platform/source-transformer';
import { withReload } from '@/readers/leaving-scripts';

import { ANEW } from './protocol';

export type Compiled = { ok: true; code: string } | { ok: false; reason: string };

const KEPT = 24;

/** By visual, the latest used last. */
const known = new Map<string, { source: string; result: Promise<Compiled> }>();
forgetOnSignOut('compiled visuals', () => known.clear());

/** Compiles a component. It fails only when the compiler itself can't be had; the next call then tries again. */
export function compileVisual(id: string, source: string): Promise<Compiled> {
  const hit = known.get(id);
  const entry = hit?.source === source ? hit : { source, result: compile(source) };
  known.delete(id);
  known.set(id, entry);
  dropOldest(known, KEPT);
  entry.result.catch(() => {
    if (known.get(id) === entry) known.delete(id);
  });
  return entry.result;
}

async function compile(source: string): Promise<Compiled> {
  const transform = await loadSourceTransformer();
  try {
    return { ok: true, code: withReload(transform(withoutFence(source)), ANEW) };
  } catch (error) {
    return { ok: false, reason: (error instanceof Error && error.message) || "Its code couldn't be read." };
  }
}

/** A model may wrap its code as it does in a reply. */
function withoutFence(source: string): string {
  const text = source.trim();
  if (!text.startsWith('```')) return source;
  return text.replace(/^```[a-z]*(?:\r?\n)?/i, '').replace(/(?:\r?\n)?```\s*$/, '');
}
