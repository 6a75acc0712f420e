import { beforeEach, expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';

vi.mock('@/auth/signed-in-user', () => ({ signedInUserId: () => 'ann' }));

const FILE = { id: 'f', name: 'plan.pdf', size: 3, type: 'application/pdf' };

beforeEach(() => {
  localStorage.clear();
  vi.resetModules();
});

/** The module as the next run of the app finds it. */
async function nextRun() {
  vi.resetModules();
  return import('./undelivered');
}

/** A backend that answers with these rows, by thread. */
const backend = (threads: Record<string, object[]>) => ({
  query: vi.fn(async (_: unknown, { threadId }: { threadId?: string }) =>
    threadId === undefined
      ? Object.keys(threads).map((id) => ({ id, createdAt: Date.now() }))
      : (threads[threadId] ?? []),
  ) as never,
});

it.each([
  { case: 'into the thread it was written for', threadId: 't', threads: { t: [] }, returns: true },
  { case: 'into a new chat', threadId: null, threads: { other: [] }, returns: true },
  { case: 'not when the thread has it', threadId: 't', threads: { t: ['Hello'] }, returns: false },
  { case: 'not when a new thread began with it', threadId: null, threads: { made: ['Hello'] }, returns: false },
])('gives back a message that was never delivered, $case', async ({ threadId, threads, returns }) => {
  const first = await nextRun();
  first.keepUntilDelivered({ threadId, text: 'Delivered', attachments: [] })();
  first.keepUntilDelivered({ threadId, text: 'Hello', attachments: [FILE] });

  const rows = Object.entries(threads).map(([id, said]) => [
    id,
    (said as string[]).map((content) => ({ role: 'user', content, createdAt: Date.now() })),
  ]);
  const client = backend(Object.fromEntries(rows));
  const giveBack = vi.fn();
  // It comes back with each start until it stands in the composer.
  for (let run = 0; run < 2; run++) {
    const { returnUndelivered } = await nextRun();
    await returnUndelivered(client, 'ann', giveBack);
    await returnUndelivered(client, 'ann', giveBack);
  }
  const expected = expect.objectContaining({ threadId, text: 'Hello', attachments: [FILE] });
  expect(giveBack.mock.calls.map(([message]) => message)).toEqual(returns ? [expected, expected] : []);

  giveBack.mock.lastCall?.[1]();
  giveBack.mockClear();
  await (await nextRun()).returnUndelivered(client, 'ann', giveBack);
  expect(giveBack).not.toHaveBeenCalled();
});

it('keeps nothing for the next person', async () => {
  const { keepUntilDelivered } = await nextRun();
  keepUntilDelivered({ threadId: null, text: 'Secret', attachments: [] });
  const giveBack = vi.fn();
  await (await nextRun()).returnUndelivered(backend({}), 'ben', giveBack);
  expect(giveBack).not.toHaveBeenCalled();
  forgetUser();
});
