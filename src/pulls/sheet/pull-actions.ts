/*
 * Works out, from what is allowed and whether there are conflicts, the list of actions for a pull
 * request and the merge method in force. Actions are added in a fixed order, and the first becomes
 * the primary one, so the order of the steps decides what the main button does. It keeps no state
 * and can be called on each render.
 */
import type { ActionName, MergeMethod, UpdateMethod } from '../records/allowed';
import type { PullDetail } from '../records/detail';

export const mergeMethods: Record<MergeMethod, { name: string; detail: string }> = {
  squash: { name: 'Squash and merge', detail: 'Combine all changes into one commit.' },
  merge: { name: 'Create merge commit', detail: 'Keep each commit and add a merge commit.' },
  rebase: { name: 'Rebase and merge', detail: 'Replay each commit on the base branch.' },
  'fast-forward': { name: 'Fast-forward', detail: 'Move the base branch without a merge commit.' },
};

/**
 * Carries all that is needed to label an action, ask about it and send it. A merge method and an
 * update method are separate, and no action has both.
 */
export interface PullAction {
  action: ActionName;
  label: string;
  method?: MergeMethod;
  updateMethod?: UpdateMethod;
  /** Conflicts stand in its way. */
  blocked?: boolean;
  detail?: string;
}

export interface PullChoices {
  /** The ways to merge, and the one in force. */
  methods: readonly MergeMethod[];
  method?: MergeMethod;
  primary?: PullAction;
  others: readonly PullAction[];
}

type Facts = Pick<PullDetail, 'allowed' | 'mergeable' | 'head' | 'base'>;

/** What can be done to a pull request now, the likeliest first. `chosen` is the way to merge that the person picked. */
export function pullActions({ allowed, mergeable, head, base }: Facts, chosen?: MergeMethod): PullChoices {
  // If merging isn't allowed now, the methods for auto-merge are offered instead. With both lists
  // empty, method is undefined and neither action is added.
  const methods = allowed.merge.length > 0 ? allowed.merge : allowed.enableAutoMerge;
  // A choice counts only while it is in the list: with squash and rebase allowed, a chosen “merge”
  // falls back to squash.
  const method = methods.find((known) => known === chosen) ?? methods[0];
  // Only known conflicts block. While mergeability is still unknown, merging stays open.
  const blocked = mergeable === 'conflicting';

  const actions: PullAction[] = [];
  if (allowed.ready) actions.push({ action: 'ready', label: 'Ready for review' });
  if (method && allowed.merge.includes(method))
    actions.push({ action: 'merge', label: mergeMethods[method].name, method, blocked });
  // Turning auto-merge off takes precedence, so the two are never offered together.
  if (allowed.disableAutoMerge) actions.push({ action: 'disable-auto-merge', label: 'Disable auto-merge' });
  else if (method && allowed.enableAutoMerge.includes(method)) {
    const detail = `${mergeMethods[method].name} when requirements are met.`;
    actions.push({ action: 'enable-auto-merge', label: 'Enable auto-merge', method, blocked, detail });
  }
  for (const updateMethod of allowed.updateMethods) {
    const detail =
      updateMethod === 'rebase'
        ? `Replay ${head} on ${base}. This rewrites branch history.`
        : `Merge ${base} into ${head}.`;
    actions.push({ action: 'update-branch', label: `Update with ${updateMethod}`, updateMethod, detail });
  }
  if (allowed.draft) actions.push({ action: 'draft', label: 'Convert to draft' });
  if (allowed.reopen) actions.push({ action: 'reopen', label: 'Reopen pull request' });
  if (allowed.close) actions.push({ action: 'close', label: 'Close pull request' });

  // With no actions at all, primary is undefined and others is empty.
  const [primary, ...others] = actions;
  return { methods, method, primary, others };
}
