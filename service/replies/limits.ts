import type { Reply } from '../chat/reply';

const LIMIT = '__AUTUMN_GATE__:';
const inMinutes = (minutes: number) => Date.now() + minutes * 60_000;

const REST = 'and now that there is room again, it goes on to its end.';

export const limit: Reply = {
  about: 'A reply that meets a plan’s limit, which resets after two minutes',
  title: 'A used-up limit',
  parts: ['This reply needs more than your plan has left this week, ', { ends: 'error', words: () => `${LIMIT}weekly_exhausted@${inMinutes(2)}` }, REST],
};

export const sessionLimit: Reply = {
  about: 'The same with the limit of a session, which resets after three hours',
  title: 'A used-up session',
  parts: [{ ends: 'error', words: () => `${LIMIT}session_exhausted@${inMinutes(200)}` }, 'There is room again.'],
};

export const feature: Reply = {
  about: 'A reply for which the plan lacks a feature',
  title: 'Thinking needs a plan',
  parts: [{ ends: 'error', words: `${LIMIT}reasoning` }],
};

export const overloaded: Reply = {
  about: 'A reply that finds the service overloaded',
  title: 'A busy moment',
  parts: [{ ends: 'error', words: '__SERVER_OVERLOAD__' }, 'That was quick: there is room again.'],
};

export const pictureLimit: Reply = {
  about: 'A reply whose picture meets a limit, and one whose picture fails',
  title: 'No more pictures today',
  parts: [
    'I’ll paint you a harbour.\n\n',
    { step: { kind: 'image', prompt: 'A harbour' }, takes: 1500, done: () => ({ ok: false, error: `${LIMIT}images_exhausted@${inMinutes(600)}` }) },
    'That has to wait until tomorrow. Let me try a sketch.\n\n',
    { step: { kind: 'image', prompt: 'A sketch of a harbour' }, takes: 1500, done: { ok: false, error: 'The painter dropped the brush.' } },
    'The sketch didn’t work out either, so the harbour has to wait until tomorrow.',
  ],
};
