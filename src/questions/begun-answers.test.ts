/*
 * Checks that half-given answers outlast a restart of the app, and that they go once they are
 * forgotten or their thread asks no more. Each test notes answers under a key, plays a restart
 * with nextStart and reads them back by the same key.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';

import { dropWords, takeUpWords } from '@/app-state/begun-words';
import { lockJudge } from '@/app-state/thread-lock';
import type { DraftAttachment } from '@/attachments/draft-attachment';
import { forgetUser, noteDataOwner } from '@/foundation/forget-user';

import { begunAnswers, forgetBegun, noteAsked, noteBegun } from './begun-answers';

const sent = { id: 'f', name: 'cat.png', size: 1, type: 'image/png' };
const file = { ...sent, uri: 'blob:cat', status: 'ready', sent } as unknown as DraftAttachment;
/**
 * Values go by question, owners by the uri of a file: 'blob:cat' belongs to the question 'photo'.
 */
const answers = {
  threadId: 't',
  step: 1,
  values: new Map([['why', { selected: [], text: 'Because' }]]),
  files: [file],
  owners: new Map([['blob:cat', 'photo']]),
};

/** The app is closed, and opened again. */
async function nextStart() {
  forgetUser();
  noteDataOwner('ana');
  takeUpWords('ana');
  // Gives the kept answers a moment to be taken up before the test reads them.
  await new Promise((resolve) => setTimeout(resolve, 20));
}

beforeEach(() => {
  noteDataOwner('ana');
  lockJudge.set(() => () => 'plain' as const);
});
afterEach(() => {
  // Drops what was kept as well, so that the next test doesn't start with these answers.
  dropWords('ana');
  forgetUser();
});

it('has half-given answers again after the app was closed, each file with its question', async () => {
  noteBegun('code-ask:a', answers);
  await nextStart();
  const back = begunAnswers('code-ask:a');
  expect(back).toMatchObject({ threadId: 't', step: 1, values: answers.values, files: [{ sent }] });
  // Compares only the questions, not the uris that the files have after the restart.
  expect([...back!.owners.values()]).toEqual(['photo']);
  forgetBegun('code-ask:a');
  await nextStart();
  expect(begunAnswers('code-ask:a')).toBeUndefined();
});

it('keeps none that their thread asks no more', async () => {
  noteBegun('code-ask:a', answers);
  noteAsked('code-ask:a', false);
  await nextStart();
  expect(begunAnswers('code-ask:a')).toBeUndefined();
});
