import type { Connection } from '@/code/relay/connection';
import { UNREACHABLE } from '@/code/relay/reasons';
import { RpcError } from '@/code/relay/rpc';
import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { soon } from '@/foundation/backend/line';
import { ChangedSinceRead, stillHolds } from '@/foundation/backend/read';
import { waitFor } from '@/foundation/calling-off';
import { succeed } from '@/foundation/haptics';
import { keepEqual } from '@/foundation/keep-equal';
import { createStore, type Store } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';
import { appState } from '@/platform/app-state';

import { readPrActivity, type Activity } from '../records/activity';
import { branchesOf, prCalls, type CardRef, type PullRequest } from '../records/calls';
import { checksOf } from '../records/checks';
import { readPrDetail, type PullDetail } from '../records/detail';
import { readPrReplies, type ReviewThread } from '../records/review-thread';
import { fieldsOf } from '../records/wire';
import { addReplies } from './conversation';
import { readingReasonOf, reasonOf } from './failure-words';

const PERIOD = 45_000;
/** A tool on the computer may hang while the line stands. */
const ANSWER_LIMIT = 60_000;
/** Whoever has pressed something waits no longer for the computer to be heard. */
const HEARD_LIMIT = 15_000;

/** What is known of the pull request. */
export interface PullFacts {
  /** The last that was read, whatever became of later readings. */
  detail?: PullDetail;
  activity?: Activity;
  /** Why the last reading of each failed, or empty. */
  error: string;
  discussionError: string;
  /** The computer itself reads it anew. */
  refreshing: boolean;
  /** What runs: the tag of an action, "replies", or nothing. */
  pending: string;
}

export interface PullDeeds {
  refresh: () => void;
  /**
   * Whether it succeeded. One thing runs at a time; a second one is refused. A failure is told under the title. Where it posts
   * in a `thread`, that is read to its end afterwards, as the reply stands there.
   */
  run: (request: PullRequest, failureTitle: string, thread?: ReviewThread) => Promise<boolean>;
  /** Loads the next replies of a thread. From then on it counts as open, until `leaveThread`. */
  more: (thread: ReviewThread) => Promise<void>;
  leaveThread: () => void;
}

interface FollowedPull extends PullDeeds {
  facts: Store<PullFacts>;
  /** Reads now and then until the returned function is called. */
  start: () => () => void;
}

/** Keeps up with one pull request. */
export function followPull(connection: Pick<Connection, 'call' | 'poke' | 'state' | 'subscribe'>, ref: CardRef): FollowedPull {
  const facts = createStore<PullFacts>({ error: '', discussionError: '', refreshing: false, pending: '' });
  // The same object until something changes, or every reading would draw the whole conversation anew.
  const change = (part: Partial<PullFacts>) => facts.set((now) => keepEqual(now, { ...now, ...part }));

  /** Goes up with every reading: what an older one still brings is dropped. */
  let generation = 0;
  let isReading = false;
  let isBusy = false;
  let isAlive = false;
  /** The thread whose replies the person has loaded, and how many further pages of them. */
  let open: { threadId: string; depth: number } | null = null;

  const send = ({ tag, payload }: PullRequest) =>
    waitFor(connection.call(tag, payload), undefined, {
      ms: ANSWER_LIMIT,
      error: () => new RpcError(UNREACHABLE, undefined, true),
    });

  /**
   * Settles once the computer has answered anything just now, or fails. A line can look whole for half a minute after it has
   * gone, and a phone that wakes after hours still has what was pressed before.
   */
  async function hear() {
    const answer = send(prCalls.invalidate(ref)).catch((error: unknown) => {
      if (error instanceof RpcError && error.lost) throw error;
    });
    await soon(answer.then(() => {}), HEARD_LIMIT);
  }

  async function branchesNow() {
    const detail = readPrDetail(await send(prCalls.detail(ref)));
    return detail && branchesOf(detail);
  }

  /** Gives the checks that the detail itself names. */
  async function readDetail(isCurrent: () => boolean) {
    try {
      const detail = readPrDetail(await send(prCalls.detail(ref)));
      if (!isCurrent()) return undefined;
      if (detail?.number !== ref.number) throw new Error('Couldn’t read this pull request.');
      const { detail: old } = facts.get();
      // Those of the same commit stay until they are read, too: else their card would come and go with every reading.
      const checks = old && old.headSha === detail.headSha ? old.checks : detail.checks;
      change({ detail: { ...detail, checks }, error: '' });
      return detail.checks;
    } catch (error) {
      if (isCurrent()) change({ error: readingReasonOf(error, 'Couldn’t load this pull request.') });
      return undefined;
    }
  }

  async function readActivity(isCurrent: () => boolean) {
    try {
      const answer = await send(prCalls.activity(ref));
      if (!answer) throw new Error('Couldn’t load comments.');
      const activity = await withOpenReplies(readPrActivity(answer), isCurrent);
      if (isCurrent()) change({ activity, discussionError: '' });
    } catch (error) {
      if (isCurrent()) change({ discussionError: readingReasonOf(error, 'Couldn’t load comments.') });
    }
  }

  /** Loads again what the person had loaded of the open thread. */
  async function withOpenReplies(activity: Activity, isCurrent: () => boolean): Promise<Activity> {
    const wanted = open?.threadId;
    let thread = threadIn(activity, wanted);
    // The person may load another page, or leave the thread, meanwhile.
    const depth = () => (open?.threadId === wanted ? (open?.depth ?? 0) : 0);
    for (let pages = 0; thread?.cursor && pages < depth() && isCurrent(); pages++) {
      const page = readPrReplies(await send(prCalls.replies(ref, thread.id, thread.cursor)));
      if (!page) break;
      thread = addReplies(thread, page);
    }
    return thread ? replaceThread(activity, thread) : activity;
  }

  async function read(anew: boolean) {
    const mine = ++generation;
    const isCurrent = () => mine === generation;
    isReading = true;
    if (anew) {
      change({ refreshing: true });
      await send(prCalls.invalidate(ref)).catch(() => {});
      if (!isCurrent()) return;
    }
    const checking = send(prCalls.checks(ref)).catch(() => null);
    const [ownChecks] = await Promise.all([readDetail(isCurrent), readActivity(isCurrent)]);
    const found = fieldsOf(await checking)?.checks;
    const checks = Array.isArray(found) ? checksOf(found) : ownChecks;
    if (!isCurrent()) return;
    const { detail } = facts.get();
    if (detail && checks) change({ detail: { ...detail, checks } });
    isReading = false;
    change({ refreshing: false });
  }

  const keepUp = () => {
    if (!open && !isReading && !isBusy && appState.get() === 'active') void read(false);
  };

  /** What could not be read without the line is read as soon as it stands: whoever posted may wait to see it there. */
  const catchUp = () => {
    const { error, discussionError } = facts.get();
    if (connection.state.kind === 'open' && (error || discussionError) && !isReading && !isBusy) void read(true);
  };

  return {
    facts,

    start() {
      isAlive = true;
      void read(false);
      const timer = setInterval(keepUp, PERIOD);
      const unfollow = appState.subscribe(keepUp);
      const unwatch = connection.subscribe(catchUp);
      return () => {
        isAlive = false;
        generation += 1;
        isReading = false;
        clearInterval(timer);
        unfollow();
        unwatch();
      };
    },

    refresh() {
      // It may rest for minutes between two tries of its own.
      connection.poke();
      if (!isBusy && !facts.get().refreshing) void read(true);
    },

    async run(request, failureTitle, thread) {
      if (isBusy || !isAlive) return false;
      isBusy = true;
      change({ pending: request.tag });
      let isSent = false;
      let mayHaveGoneThrough = false;
      try {
        await hear();
        const { read: seen } = request;
        if (seen) await stillHolds({ was: branchesOf(seen), now: branchesNow });
        isSent = true;
        await send(request);
        succeed();
        if (thread && (thread.cursor || open)) open = { threadId: thread.id, depth: Infinity };
        if (isAlive) await read(true);
        return true;
      } catch (error) {
        const isLost = error instanceof RpcError && error.lost;
        mayHaveGoneThrough = isSent && isLost;
        const whyNotSent = error instanceof ChangedSinceRead || isLost ? error.message : UNREACHABLE;
        tellFailure(failureTitle, isSent ? reasonOf(error, IN_A_MOMENT) : whyNotSent);
        return false;
      } finally {
        isBusy = false;
        if (isAlive) {
          // Whoever would do it once more shall see whether it was done.
          if (mayHaveGoneThrough) void read(true);
          change({ pending: '' });
        }
      }
    },

    async more(thread) {
      const { cursor } = thread;
      if (!cursor || isBusy) return;
      isBusy = true;
      change({ pending: 'replies' });
      const depth = open?.threadId === thread.id ? open.depth : 0;
      const opened = { threadId: thread.id, depth: depth + 1 };
      open = opened;
      try {
        const page = readPrReplies(await send(prCalls.replies(ref, thread.id, cursor)));
        if (!isAlive || open !== opened) return;
        if (!page) throw new Error('Couldn’t read these replies.');
        const { activity } = facts.get();
        const now = activity && threadIn(activity, thread.id);
        if (activity && now) change({ activity: replaceThread(activity, addReplies(now, page, cursor)) });
      } catch (error) {
        if (!isAlive || open !== opened) return;
        open = depth > 0 ? { threadId: thread.id, depth } : null;
        tellFailure('Couldn’t load replies', readingReasonOf(error, IN_A_MOMENT));
      } finally {
        isBusy = false;
        if (isAlive) change({ pending: '' });
      }
    },

    leaveThread() {
      open = null;
    },
  };
}

function threadIn({ entries }: Activity, id: string | undefined): ReviewThread | undefined {
  for (const entry of entries) if (entry.kind === 'thread' && entry.thread.id === id) return entry.thread;
  return undefined;
}

const replaceThread = (activity: Activity, thread: ReviewThread): Activity => ({
  ...activity,
  entries: activity.entries.map((entry) => (entry.kind === 'thread' && entry.thread.id === thread.id ? { ...entry, thread } : entry)),
});
