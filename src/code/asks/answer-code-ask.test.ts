import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { heldAnswer } from '@/foundation/backend/held-answer';
import { holdToLine, upToDate } from '@/foundation/backend/line';

import { backstage, functionsOf } from '../../../service/backend/functions';
import { startTestBackend } from '../../../service/backend/testing';
import { codeAsks, startSession, type Wanted } from '../../../service/chat/code-sessions';
import { threads } from '../../../service/chat/rows';
import { functions } from '../../../service/functions';
import { codeTasksApi } from '../sessions/code-tasks-api';
import { answerCodeAsk, type CodeAnswer } from './answer-code-ask';
import { readAsks } from './code-ask';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

const wanting = (kind: Wanted['kind'], body: object): Wanted => ({ kind, body, then: (answer) => JSON.stringify(answer) });

/** Has a session of a thread ask for something, and for something else in the same place. */
const stage = functionsOf({
  stage: {
    ask: backstage({}, (ctx) => {
      const now = Date.now();
      ctx.db.replace(threads, { id: 'thread', title: '', titleStatus: 'ready', createdAt: now, updatedAt: now, unseen: false });
      const { id: taskId } = startSession(ctx, 'thread', { title: 'Tidy', projectId: 'garden', moves: [] });
      ctx.db.add(codeAsks, { threadId: 'thread', taskId, ask: 'first', sending: false, wanted: wanting('approval', { what: 'command', detail: 'npm test' }) });
    }),
    change: backstage({}, ({ db }) => {
      for (const { id } of db.find(codeAsks)) db.change(codeAsks, id, { wanted: wanting('approval', { what: 'command', detail: 'git push --force' }) });
    }),
    taken: backstage({}, ({ db }) => db.find(codeAsks).some(({ sending }) => sending)),
  },
});

let service: Awaited<ReturnType<typeof startTestBackend>>;
const play = (name: string) => service.backend.backstage(`stage.${name}`, {}, { account: 'ana', origin: '' });
beforeEach(async () => void (service = await startTestBackend(new Map([...functions, ...stage]))));
afterEach(() => service.close());

it.each<[string, CodeAnswer, boolean]>([
  ['approved', { kind: 'approval', decision: 'accept' }, true],
  ['approved', { kind: 'approval', decision: 'accept' }, false],
  ['allowed for a session', { kind: 'approval', decision: 'acceptForSession' }, true],
])('a command is %s only as it was read (%#)', async (_, answer, changes) => {
  const client = holdToLine(service.reactClient('ana'));
  await upToDate(client);
  play('ask');
  const args = { threadId: 'thread' };
  client.watchQuery(codeTasksApi.asks, args).onUpdate(() => {});
  const ask = await vi.waitFor(() => readAsks(heldAnswer(client, codeTasksApi.asks, args))[0] ?? expect.fail());
  // The line stalls, and the person sees the former command.
  service.sync.stall(500);
  if (changes) play('change');
  const outcome = await answerCodeAsk(client, 'thread', ask, answer);
  expect([outcome.ok, play('taken')]).toMatchObject([!changes, { value: !changes }]);
});
