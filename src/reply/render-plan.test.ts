/*
 * Pins down which items a reply's text and phases turn into, and in what order. A table of cases
 * goes through `planOf`, which shortens each item to its key plus a few details, so that one row
 * can hold a whole plan. Keys matter as much as order here, since they must stay the same while a
 * reply grows. The last test compares full items instead, because the short form leaves out
 * `activity`.
 */
import { expect, test } from 'vitest';

import type { Phase } from '@/message/phases';

import { buildRenderPlan, type PlanOptions } from './render-plan';

const phase = (kind: string, fields: object = {}) => ({ kind, ...fields }) as Phase;
/**
 * A phase without `contentOffset` is placed after all the text, so cases that depend on a position
 * in the text use this helper.
 */
const at = (contentOffset: number, kind: string, fields?: object) => phase(kind, { contentOffset, ...fields });

/** The plan in short: what each item is, and its key. */
const planOf = (content: string, phases: Phase[] = [], options?: PlanOptions) =>
  buildRenderPlan(content, phases, options).map((item) => {
    // An empty run that waits for its next step reads `run-0(, live)`: nothing stands before the
    // comma.
    const more = item.type === 'run' ? `(${item.phases.map(({ kind }) => kind)}${item.live ? ', live' : ''})` : '';
    // A session that shares its card with no other has no group and shows as its bare key.
    const group = item.type === 'card' && item.group ? `(${item.group.length} sessions)` : '';
    return item.key + more + group;
  });

const files = [{ name: 'plot.png', url: 'https://example.com/plot.png', type: 'image/png', size: 1 }];
/**
 * Keeps a `code` phase out of the card of the session before it: the case expects `phase-0` and
 * `phase-1`, not `phase-0(2 sessions)`.
 */
const pull = { number: 1 };

// The number in a key is a text offset for text, fences and media, and a phase position for runs,
// cards and fields. In the case of blank text, the steps at 1 and 5 enclose only whitespace, which
// adds no item, so both join `run-0`, and `b` at 5 becomes `text-5`. In the case beyond the text,
// offset 9 is clamped to 1, and `search` at position 1 opens the run before the unplaced `calc`,
// hence `run-1(search,calc)`.
test.each<[string, string, Phase[], PlanOptions | undefined, string[]]>([
  ['nothing', '', [], undefined, []],
  ['a reply that has only begun', '', [], { working: true }, ['run-0(, live)']],
  ['blank text between steps', 'a\n\n \nb', [at(1, 'search'), at(5, 'calc')], {}, ['text-0', 'run-0(search,calc)', 'text-5']],
  ['text between steps', 'a. b. c', [at(2, 'search'), at(5, 'calc')], {}, ['text-0', 'run-0(search)', 'text-2', 'run-1(calc)', 'text-5']],
  ['a phase beyond the text, and one without a place', 'a', [phase('calc'), at(9, 'search')], {}, ['text-0', 'run-1(search,calc)']],
  ['weather with text behind it', 'a b', [at(1, 'weather', { pending: true })], { live: true }, ['text-0', 'run-0(weather)', 'text-1']],
  ['weather at the end', 'a ', [at(1, 'weather', { pending: true })], { working: true }, ['text-0', 'phase-0']],
  ['a sent session', '', [phase('codeAction', { op: 'send' }), phase('code')], {}, ['phase-0']],
  ['a failed sending', '', [phase('codeAction', { op: 'send', ok: false }), phase('code')], {}, ['run-0(codeAction)', 'phase-1']],
  ['sessions with text between them', 'a b', [at(0, 'code'), at(2, 'code')], {}, ['phase-0(2 sessions)', 'text-0', 'text-2']],
  ['sessions with the person’s words between them', '', [phase('code'), phase('steer', { content: 'x' }), phase('code')], {}, ['phase-0', 'phase-1', 'phase-2']],
  ['a pull request beside a session', '', [phase('code'), phase('code', { pull })], {}, ['phase-0', 'phase-1']],
  ['files of a finished reply', '', [phase('python', { files }), phase('calc')], {}, ['run-0(python)', 'phase-0', 'run-1(calc)']],
  ['files of a live reply', '', [phase('python', { files })], { live: true }, ['run-0(python)']],
  ['files handed over', '', [phase('python', { files }), phase('presented', { files })], {}, ['run-0(python)', 'phase-1']],
  ['a picture being painted', '', [phase('image', { pending: true })], { working: true }, ['phase-0']],
  ['a finished card, and work going on', '', [phase('plan', { steps: [] })], { working: true }, ['phase-0', 'run-1(, live)']],
  ['a request that waits', '', [phase('computer')], { working: true }, ['phase-0']],
  ['an edit that a later one replaced', '', [phase('document'), phase('html')], { isPastEdit: (_, own) => own === 0 }, ['run-0(document)', 'phase-1']],
  [
    'fields for something private',
    '',
    [phase('work', { title: 'Asked you to type something private' }), phase('calc')],
    { working: true, fieldAt: () => 'open' },
    ['field-0', 'field-1', 'run-1(calc)', 'field-2'],
  ],
  ['blocks that are drawn', 'a\n```ui\nb\n```\n```mermaid\nc', [], { live: true }, ['text-0', 'ui-2', 'diagram-14']],
  ['a link that is still written', 'See: https://exa', [at(0, 'calc')], { live: true }, ['run-0(calc)', 'text-0']],
  ['a link that is shown in its place', 'See: https://example.com/a.mp4\nb', [], { live: true }, ['text-0', 'media-5', 'text-31']],
])('%s', (_, content, phases, options, items) => {
  expect(planOf(content, phases, options)).toEqual(items);
});

test('the row that waits for a step becomes the row of that step', () => {
  const [waiting] = buildRenderPlan('', [], { working: true });
  const thought = phase('thought', { pending: true });
  // With no phases the waiting run takes its key from the count, 0. The first step then opens a
  // run at position 0, so both are `run-0`.
  const [working] = buildRenderPlan('', [thought], { working: true });
  // Spreading the waiting item demands the same key and `live`, with only the phases and the
  // activity changed. A different key would make React mount a new row.
  expect(working).toEqual({ ...waiting, phases: [thought], activity: thought });
});
