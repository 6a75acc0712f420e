/*
 * Checks the plain functions behind the summary: ring arcs, chips, offered actions and the growth
 * of the options. Nothing is rendered. The details go through readPrDetail rather than being
 * written by hand, so the cases for chips and actions also depend on how host data is read.
 */
import { expect, it } from 'vitest';

import type { CheckStatus } from '../records/checks';
import { readPrDetail } from '../records/detail';
import { checkSegments } from './check-segments';
import { optionsFrame, optionsRows } from './options-motion';
import { pullActions } from './pull-actions';
import { chipsOf } from './summary-chips';

/**
 * Every action is granted both as a capability and as a permission, so whatever is missing from an
 * expected list was left out because of the pull request's state.
 */
const ALL = ['merge', 'enable-auto-merge', 'disable-auto-merge', 'close', 'reopen', 'ready', 'draft', 'update-branch'];
/**
 * An open, mergeable pull request by default. Each case overrides just the fields it is about, as
 * they are spread last.
 */
const detail = (more: object = {}) =>
  readPrDetail({
    number: 1,
    title: 'Fix',
    state: 'open',
    mergeability: 'mergeable',
    headBranch: 'fix',
    baseBranch: 'main',
    capabilities: { actions: ALL, mergeMethods: ['squash', 'rebase'], updateMethods: ['merge', 'rebase'] },
    viewerPermissions: { actions: ALL, updateMethods: ['merge', 'rebase'] },
    mergeCapabilities: { squash: true, rebase: true },
    ...more,
  })!;

/**
 * All share one name, which the segments don't look at.
 */
const checks = (...statuses: CheckStatus[]) => statuses.map((status) => ({ name: 'x', status }));
const times = (count: number, status: CheckStatus) => Array.from({ length: count }, () => status);

it('draws one arc for each check, and of many one for each status', () => {
  expect(checkSegments(checks('success'))).toEqual({ arcs: [{ status: 'success', start: 0, length: 1 }], summary: '1 passed' });
  const two = checkSegments(checks('failure', 'success'));
  expect(two.summary).toBe('1 failed, 1 passed');
  // Two checks have a share of 0.5 each, and 18% of that is more than 0.021, so the full gap
  // applies: half of it, 0.0105, comes before the arc, and the length is 0.5 - 0.021 = 0.479.
  expect(two.arcs[0]?.start).toBeCloseTo(0.0105);
  expect(two.arcs[0]?.length).toBeCloseTo(0.479);
  // Twelve checks are still drawn one by one, although they have just two statuses.
  expect(checkSegments(checks(...times(11, 'success'), 'action-required')).arcs).toHaveLength(12);
  // The thirteenth check switches to one arc for each status, in order of first appearance.
  const many = checkSegments(checks('skipped', ...times(12, 'success')));
  expect(many.arcs.map(({ status }) => status)).toEqual(['skipped', 'success']);
  expect(many.arcs[1]?.length).toBeCloseTo(12 / 13 - 0.021);
});

// The cases with two facts at once pin the precedence: conflicts go before being behind, and being
// behind goes before auto-merge.
it.each([
  [{}, ['Open', 'No conflicts']],
  [{ isDraft: true, checks: checks('pending') }, ['Draft', 'Checks pending']],
  [{ mergeability: 'conflicting', behindBy: 3 }, ['Open', 'Merge conflicts']],
  [{ behindBy: 3, autoMergeEnabled: true }, ['Open', '3 behind']],
  [{ autoMergeEnabled: true }, ['Open', 'Auto-merge on']],
  [{ mergeability: 'odd' }, ['Open', 'Checking for conflicts…']],
  [{ state: 'merged', checks: checks('success') }, ['Merged', 'Checks passed']],
  [{ state: 'closed' }, ['Closed']],
])('tells in chips how %o stands', (more, texts) => expect(chipsOf(detail(more)).map(({ text }) => text)).toEqual(texts));

// The first label is the primary action, so these lists fix the order as well as the choice.
it.each([
  [{}, ['Squash and merge', 'Enable auto-merge', 'Convert to draft', 'Close pull request']],
  [{ baseComparison: 'behind', autoMergeEnabled: true }, ['Squash and merge', 'Disable auto-merge', 'Update with merge', 'Update with rebase', 'Convert to draft', 'Close pull request']],
  [{ isDraft: true }, ['Ready for review', 'Close pull request']],
  [{ state: 'closed' }, ['Reopen pull request']],
  [{ state: 'merged' }, []],
])('offers for %o what can be done', (more, labels) => {
  const { primary, others } = pullActions(detail(more));
  // A merged pull request has no primary action, and the empty array drops that undefined from the
  // labels.
  expect([primary, ...others].flatMap((action) => action?.label ?? [])).toEqual(labels);
});

it('keeps to the way of merging that was chosen, while it is allowed', () => {
  expect(pullActions(detail(), 'rebase').primary).toMatchObject({ label: 'Rebase and merge', method: 'rebase', blocked: false });
  // Merge commits aren't among the methods of this detail, so the choice gives way to the first
  // one, squash.
  expect(pullActions(detail(), 'merge').method).toBe('squash');
  const { primary, others } = pullActions(detail({ mergeability: 'conflicting' }));
  // The first of the others is auto-merge here, which conflicts block just as they block merging.
  expect([primary?.blocked, others[0]?.blocked]).toEqual([true, true]);
});

it('grows the options out of their button', () => {
  // Fully folded, the frame is pushed to the far corner and has the button's size: 52 wide, and 62
  // below less the 10 at the top leaves 52 high.
  expect(optionsFrame(0)).toEqual({ left: '100%', marginLeft: -52, top: '100%', marginTop: 10, right: 0, bottom: -62 });
  // The rows stay unseen until 0.6, as 1 - 2.5 × 0.4 is 0, and fade in over the rest.
  expect(optionsRows(0.6).opacity).toBeCloseTo(0);
  expect(optionsRows(1)).toMatchObject({ opacity: 1, transform: expect.arrayContaining([{ scale: 1 }]) });
});
