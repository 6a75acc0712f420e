/*
 * Reduces the states of sessions to five buckets and puts them into words. Each state goes through
 * `bucketOf`; `groupSummary` counts the buckets and takes the most urgent as the state of the
 * whole. `sessionPreview` words a single session itself and leaves several to the summary. A
 * session may be `undefined` while it loads or `null` when it is unavailable, and neither has a
 * state.
 */
import type { FollowedSession, SessionState } from './code-session';

/** What sums up the states of sessions. */
export type Bucket = 'needs' | 'failed' | 'working' | 'finished' | 'idle';

/** The most urgent first. */
export const BUCKET_PRIORITY: readonly Bucket[] = ['needs', 'failed', 'working', 'finished', 'idle'];

/**
 * A declined session shares the idle bucket, so `sessionPreview` says “Not started” for it before
 * it looks here.
 */
export const BUCKET_WORDS: Record<Bucket, string> = {
  needs: 'Needs you',
  failed: 'Failed',
  working: 'Working',
  finished: 'Finished',
  idle: 'Stopped',
};

/**
 * The `Record` type makes the compiler ask for a bucket whenever a state is added.
 */
const BUCKETS: Record<SessionState, Bucket> = {
  asked: 'needs',
  waiting: 'needs',
  failed: 'failed',
  starting: 'working',
  working: 'working',
  finished: 'finished',
  stopped: 'idle',
  declined: 'idle',
};

/**
 * No state, or one that the table lacks at run time, counts as idle.
 */
export const bucketOf = (state: SessionState | undefined): Bucket => (state && BUCKETS[state]) ?? 'idle';

type States = readonly (SessionState | undefined)[];

export function mostUrgent(states: States): Bucket {
  // An empty list gives an empty set, and so idle in the end.
  const buckets = new Set(states.map(bucketOf));
  return BUCKET_PRIORITY.find((bucket) => buckets.has(bucket)) ?? 'idle';
}

interface GroupSummary {
  title: string;
  /** Two at most. */
  parts: readonly { bucket: Bucket; words: string }[];
  state: Bucket;
}

/** Sums up sessions by their states. A session that isn't known has none. */
export function groupSummary(states: States): GroupSummary {
  const count = (bucket: Bucket) => states.filter((state) => state && bucketOf(state) === bucket).length;
  const [working, finished, needs, failed] = [count('working'), count('finished'), count('needs'), count('failed')];
  const parts: GroupSummary['parts'][number][] = [];
  // Finished sessions are mentioned only when none is working, and failed ones only when none
  // needs the person. One each of working, finished, asked and failed gives `1 working` and `1
  // needs you`.
  if (working > 0) parts.push({ bucket: 'working', words: `${working} working` });
  else if (finished > 0) {
    // The length includes sessions without a state: two finished ones beside one that is loading
    // give `2 finished`, not `All finished`.
    parts.push({ bucket: 'finished', words: finished === states.length ? 'All finished' : `${finished} finished` });
  }
  if (needs > 0) parts.push({ bucket: 'needs', words: `${needs} ${needs === 1 ? 'needs' : 'need'} you` });
  else if (failed > 0) parts.push({ bucket: 'failed', words: `${failed} failed` });
  return { title: states.length === 1 ? '1 session' : `${states.length} sessions`, parts, state: mostUrgent(states) };
}

interface SessionPreview {
  title: string;
  detail: string;
  state?: SessionState;
}

/** One or more sessions in a line. */
export function sessionPreview(sessions: readonly FollowedSession[]): SessionPreview | null {
  const [first, ...others] = sessions;
  if (sessions.length === 0) return null;
  if (others.length > 0) return previewOfSeveral(sessions);
  if (!first) return { title: 'Code session', detail: first === null ? 'Unavailable' : 'Loading…' };
  const words = first.state === 'declined' ? 'Not started' : BUCKET_WORDS[bucketOf(first.state)];
  return {
    title: first.title || 'Code session',
    detail: first.project ? `${words} · ${first.project}` : words,
    state: first.state,
  };
}

function previewOfSeveral(sessions: readonly FollowedSession[]): SessionPreview {
  const { title, parts, state } = groupSummary(sessions.map((session) => session?.state));
  // A bucket can stand for several states, so the exact one is taken from the first session in it.
  // When no session is known, there is none to take.
  const lead = sessions.find((session) => session && bucketOf(session.state) === state);
  // Two working sessions and an asked one give `2 working`, `1 needs you`; the bucket is `needs`,
  // so the line reads `1 needs you · 2 working`.
  const words = parts.map((part) => part.words);
  // The most urgent words come first.
  if (state === 'needs' || state === 'failed') words.reverse();
  // Idle sessions add no words, so this also stands for a group in which all have stopped.
  const nothing = sessions.includes(undefined) ? 'Loading…' : 'No active sessions';
  return { title, detail: words.join(' · ') || nothing, state: lead?.state };
}
