import { expect, it } from 'vitest';

import type { Phase } from '@/message/phases';

import { claimField, failField, followThread, NO_FIELDS, placeOf, type Field, type FieldMap } from './field-map';
import type { SecureAsk } from './secure-ask';

const ask = (id: string): SecureAsk => ({ id, label: '', site: null, kind: 'password', length: null, device: 'Mac', key: 'k' });
const step = (pending: boolean, title = 'Asked you to type something private') =>
  ({ kind: 'work', title, ...(pending && { pending }) }) as Phase;

const phases = [step(true), step(true), step(false), step(true, 'Opened a page')];
const reply = { edition: 'reply', phases };

const events = {
  ask: (fields: FieldMap) => followThread(fields, { reply, ask: ask('one') }),
  /** The session is being renewed, or the query failed. */
  unknown: (fields: FieldMap) => followThread(fields, { reply }),
  /** There are no messages to tell by. */
  nowhere: (fields: FieldMap) => followThread(fields, {}),
  none: (fields: FieldMap) => followThread(fields, { reply, ask: null }),
  other: (fields: FieldMap) => followThread(fields, { reply: { edition: 'reply', phases: [step(true)] }, ask: ask('two') }),
  over: (fields: FieldMap) => followThread(fields, { reply: null }),
  enters: (fields: FieldMap) => claimField(fields, 'one', 'entered'),
  declines: (fields: FieldMap) => claimField(fields, 'one', 'declined'),
  fails: (fields: FieldMap) => failField(fields, 'one'),
};

it.each<[(keyof typeof events)[], Field['outcome'], Field['claim']?]>([
  [['ask'], 'open'],
  [['ask', 'unknown', 'nowhere', 'ask'], 'open'],
  [['ask', 'none'], 'closed'],
  [['ask', 'other'], 'closed'],
  [['ask', 'over'], 'closed'],
  [['ask', 'enters'], 'open', 'entered'],
  [['ask', 'enters', 'unknown', 'none'], 'entered'],
  [['ask', 'declines', 'none'], 'declined'],
  [['ask', 'enters', 'over'], 'entered'],
  [['ask', 'enters', 'fails'], 'open'],
  [['ask', 'enters', 'fails', 'none'], 'closed'],
  // Withdrawn just before the answer came.
  [['ask', 'enters', 'none', 'fails'], 'closed'],
  [['ask', 'declines', 'none', 'fails'], 'closed'],
  [['ask', 'none', 'ask'], 'closed'],
])('after %j a field is %s', (names, outcome, claim) => {
  const fields = names.reduce((now, name) => events[name](now), NO_FIELDS);
  expect(fields.get('reply')?.get(1)).toEqual({ ask: ask('one'), outcome, ...(claim && { claim }) });
  // What says nothing new changes nothing, so that nothing is drawn anew.
  const last = events[names.at(-1)!];
  expect(last(fields)).toBe(fields);
});

it('opens only once the backend knows the reply, as what was typed would be gone with the place of the former', () => {
  const sent = followThread(NO_FIELDS, { reply: { phases: [] }, ask: ask('one') });
  expect(sent).toBe(NO_FIELDS);
  expect(followThread(sent, { reply, ask: ask('one') }).get('reply')?.get(1)?.outcome).toBe('open');
});

it('stands in for the last step that waits, or behind everything', () => {
  expect(placeOf(phases)).toBe(1);
  expect(placeOf([step(false)])).toBe(1);
  expect(placeOf([])).toBe(0);
});
