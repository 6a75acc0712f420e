import { fieldsOf, listOf } from './wire';

/** The changes of a branch that lies on the computer. */
interface LocalPatch {
  patch: string;
  /** The computer cut it short. */
  clipped: boolean;
}

/** Reads what `prCalls.localPatch` brings. For what will show a branch's changes before they are a pull request. */
export function readLocalPatch(value: unknown): LocalPatch | null {
  for (const source of listOf(fieldsOf(value)?.sources)) {
    const { kind, diff, truncated } = fieldsOf(source) ?? {};
    if (kind === 'branch-range' && typeof diff === 'string') return { patch: diff, clipped: truncated === true };
  }
  return null;
}
