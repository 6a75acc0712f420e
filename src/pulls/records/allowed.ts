/*
 * Works out which actions to offer on a pull request. What the host is capable of is crossed with
 * what the account is permitted, and the result is narrowed by the state the pull request is in.
 * Whatever is absent from the answer counts as not allowed.
 */
import { fieldsOf, wordsIn } from './wire';

/**
 * The lists of allowed methods and verdicts are filtered from these, so they keep this order and
 * not the host's, and words unknown here drop out.
 */
const MERGE_METHODS = ['squash', 'merge', 'rebase', 'fast-forward'] as const;
export type MergeMethod = (typeof MERGE_METHODS)[number];

const REVIEW_VERDICTS = ['comment', 'approve', 'request-changes'] as const;
export type ReviewVerdict = (typeof REVIEW_VERDICTS)[number];

const UPDATE_METHODS = ['merge', 'rebase'] as const;
export type UpdateMethod = (typeof UPDATE_METHODS)[number];

export type ActionName =
  | 'merge'
  | 'enable-auto-merge'
  | 'disable-auto-merge'
  | 'close'
  | 'reopen'
  | 'ready'
  | 'draft'
  | 'update-branch';

/** What the account that the computer uses at the host may do to the pull request now. */
export interface Allowed {
  comment: boolean;
  reply: boolean;
  react: boolean;
  reactToReview: boolean;
  resolve: boolean;
  /**
   * Empty when merging isn't allowed, so there is no separate flag.
   */
  merge: MergeMethod[];
  enableAutoMerge: MergeMethod[];
  disableAutoMerge: boolean;
  close: boolean;
  reopen: boolean;
  ready: boolean;
  draft: boolean;
  verdicts: ReviewVerdict[];
  updateBranch: boolean;
  updateMethods: UpdateMethod[];
}

/**
 * The values as `readPrDetail` has settled them, not the host's raw words.
 */
interface Standing {
  state: 'open' | 'closed' | 'merged';
  draft: boolean;
  autoMerge?: true;
  mergeable: 'mergeable' | 'conflicting' | 'unknown';
}

/** What the host can do and the account is permitted, in the state that the pull request is in. */
export function allowedIn(fields: Record<string, unknown>, { state, draft, autoMerge, mergeable }: Standing): Allowed {
  const host = fieldsOf(fields.capabilities) ?? {};
  const review = fieldsOf(host.review) ?? {};
  const viewer = fieldsOf(fields.viewerPermissions) ?? {};
  const repository = fieldsOf(fields.mergeCapabilities) ?? {};

  // Gives a test for names that are in both lists; a name in just one of them fails.
  const inBoth = (one: unknown, other: unknown) => {
    const [first, second] = [wordsIn(one), wordsIn(other)];
    return (name: string) => first.includes(name) && second.includes(name);
  };
  const may: (action: ActionName) => boolean = inBoth(host.actions, viewer.actions);
  const open = state === 'open';
  // The host must list the method and the repository must have it set to true. With 'squash' and
  // 'merge' listed and only `merge` true, the result is ['merge'].
  const methods = MERGE_METHODS.filter(
    (method) => wordsIn(host.mergeMethods).includes(method) && repository[method] === true,
  );
  // Reactions build on this one, but replies don't: they ask for the host's own `reply` under
  // `review`.
  const comment = host.comment === true && viewer.comment === true;
  const react = comment && host.reactions === true;
  // Offered only when the host says outright that the branch is behind. The choice of methods
  // below also needs `mergeable`, so this can be true while `updateMethods` is empty.
  const updateBranch = open && may('update-branch') && fields.baseComparison === 'behind';
  return {
    comment,
    reply: viewer.comment === true && review.reply === true,
    react,
    reactToReview: react && fields.provider !== 'gitcafe',
    resolve: review.resolve === true && viewer.resolve === true,
    merge: open && !draft && may('merge') ? methods : [],
    enableAutoMerge: open && !draft && !autoMerge && may('enable-auto-merge') ? methods : [],
    disableAutoMerge: open && autoMerge === true && may('disable-auto-merge'),
    close: open && may('close'),
    reopen: state === 'closed' && may('reopen'),
    ready: open && draft && may('ready'),
    draft: open && !draft && may('draft'),
    verdicts: open ? REVIEW_VERDICTS.filter(inBoth(review.verdicts, viewer.verdicts)) : [],
    updateBranch,
    updateMethods:
      updateBranch && mergeable === 'mergeable'
        ? UPDATE_METHODS.filter(inBoth(host.updateMethods, viewer.updateMethods))
        : [],
  };
}
