import { expect } from 'vitest';

import type { startTestBackend } from '../service/backend/testing';
import { randomBytes } from '../src/platform/random-bytes';
import { seal } from '../src/locked/sealed-text';

type Backend = Awaited<ReturnType<typeof startTestBackend>>['backend'];

/** Locks a thread of Ana's as another device of hers does. */
export function lockElsewhere(backend: Backend, threadId: string, key = randomBytes(32)): void {
  const as = { account: 'ana', origin: '' };
  const listed = backend.query('messages:listForThread', { threadId }, as).outcome as unknown as { value: { id: string; content: string }[] };
  const sealed = (text: string) => seal(key, text, randomBytes);
  const lock = { version: 1, salt: '', iterations: 1, passwordWrapped: '', recoveryWrapped: '' };
  const bodies = listed.value.map(({ id: messageId, content }) => ({ messageId, content: sealed(content) }));
  expect(backend.mutation('lockedThreads:lockThread', { threadId, lock, lockedTitle: sealed('Title'), bodies }, as)).toMatchObject({ success: true });
}
