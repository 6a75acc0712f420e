/*
 * Changes and reports the pull request from backstage, without a client. The functions start from
 * pullOf, and the two that write pass their result to changePull.
 */
import { v } from 'convex/values';

import { backstage } from '../backend/functions';
import { pushed } from '../computer/pull/methods';
import { changePull, longTalk, pullOf } from '../computer/pull/pull';

const trouble = v.union(v.literal('slow'), v.literal('hung'), v.literal('signedOut'), v.literal('busy'), v.literal('noPatches'), v.null());

/** Puts the pull request into a state, or whoever asks for it into trouble. */
export const stand = backstage(
  {
    state: v.optional(v.union(v.literal('open'), v.literal('closed'), v.literal('merged'))),
    draft: v.optional(v.boolean()),
    conflicts: v.optional(v.boolean()),
    behindBy: v.optional(v.number()),
    trouble: v.optional(trouble),
    huge: v.optional(v.boolean()),
    comments: v.optional(v.number()),
  },
  (ctx, { state, draft, conflicts, behindBy, trouble: next, huge, comments }) => {
    const pull = pullOf(ctx);
    // An omitted argument keeps the present value. For trouble, null is an answer of its own that
    // clears it. The huge flag is stored as true or not at all, so false removes it. A comments
    // count of 0 leaves the present comments alone, because only a count other than zero builds
    // new ones.
    changePull(ctx.db, {
      state: state ?? pull.state,
      isDraft: draft ?? pull.isDraft,
      mergeability: conflicts === undefined ? pull.mergeability : conflicts ? 'conflicting' : 'mergeable',
      behindBy: behindBy ?? pull.behindBy,
      trouble: next === undefined ? pull.trouble : (next ?? undefined),
      huge: (huge ?? pull.huge) || undefined,
      ...(comments && { comments: longTalk(comments) }),
    });
  },
);

/** Somebody pushes a commit to its branch. */
export const push = backstage({}, (ctx) => changePull(ctx.db, pushed(pullOf(ctx), 'Something else')));

/** The pull request as the host has it. */
export const told = backstage({}, (ctx) => {
  const { state, headSha, comments, threads } = pullOf(ctx);
  // The comments inside a thread are renamed to all, because the outer name already holds the
  // comments of the pull request itself.
  return { state, headSha, comments: comments.map(({ body }) => body), threads: threads.map(({ id, isResolved, comments: all }) => ({ id, isResolved, replies: all.map(({ body }) => body) })) };
});
