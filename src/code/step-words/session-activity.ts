/** The first pattern found in a command says what the session is busy with. */
const ACTIVITIES: [RegExp, string][] = [
  [/\bgh\s+pr\s+create\b/i, 'Opening a pull request…'],
  [/\bgh\s+pr\b/i, 'Checking the pull request…'],
  [/\b(?:test|vitest|jest|pytest)\b/i, 'Running tests…'],
  [/\b(?:typecheck|tsc|lint|clippy)\b/i, 'Checking the code…'],
  [/\bgit\s+push\b/i, 'Pushing changes…'],
  [/\bgit\s+commit\b/i, 'Committing changes…'],
  [/\bgit\s+(?:diff|status)\b/i, 'Reviewing changes…'],
  [/\b(?:ls|rg|find|git\s+ls-files|get-childitem)\b/i, 'Exploring the project…'],
];

interface Session {
  state: string;
  steps: readonly string[];
  note?: string;
}

/** What a code session is doing, in a few words. Commands are told by what they are for. */
export function sessionActivity({ state, steps, note }: Session): string {
  const latest = steps.at(-1)?.trim() || note?.trim();
  if (!latest) return state === 'starting' ? 'Starting session…' : 'Working…';
  if (!/^(?:ran|running)\s/i.test(latest)) return latest;
  return ACTIVITIES.find(([pattern]) => pattern.test(latest))?.[1] ?? 'Working…';
}
