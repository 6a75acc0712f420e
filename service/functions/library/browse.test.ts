/*
 * Follows two neighbouring pages of the library live while files come and go above their border.
 * The tests' backend is filled through `seed`, and the pages are watched through a client as the
 * app would.
 */
import { makeFunctionReference } from 'convex/server';
import { afterAll, beforeAll, expect, test } from 'vitest';

import { startTestBackend } from '../../backend/testing';
import { functions } from '..';

interface Page {
  page: { id: string; name: string }[];
  isDone: boolean;
  continueCursor: string;
}
const files = makeFunctionReference<'query', Record<string, unknown>, Page>('library/browse:files');
const remove = makeFunctionReference<'mutation'>('library/organize:remove');

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeAll(async () => void (service = await startTestBackend(functions)));
afterAll(() => service.close());

test('a page keeps its end while somebody follows it, so that the next one stays as it is', async () => {
  const caller = { account: 'ana', origin: service.url };
  const seed = (count: number) => service.backend.backstage('library.browse.seed', { count }, caller);
  seed(5);
  const ana = service.client('ana');
  let first: Page | undefined;
  const follow = (cursor: string | null, take: (page: Page) => void) =>
    ana.onUpdate(files, { view: 'all', paginationOpts: { numItems: 2, cursor } }, take);
  follow(null, (page) => (first = page));
  await expect.poll(() => first?.page.length).toBe(2);
  // The second page begins where the first one ends, so this cursor is the border between them.
  const end = first!.continueCursor;
  let second: Page | undefined;
  let updates = 0;
  follow(end, (page) => {
    second = page;
    updates += 1;
  });
  await expect.poll(() => second?.page.length).toBe(2);

  seed(1);
  await expect.poll(() => first?.page.length).toBe(3);
  // The new file makes the first page three long instead of pushing one across the border, and the
  // second page isn't sent again.
  expect([first!.continueCursor, updates]).toEqual([end, 1]);

  // This is the very row that the border was named after. The border has to hold without it.
  await ana.mutation(remove, { items: [{ kind: 'file', id: first!.page[2]!.id }] });
  await expect.poll(() => first?.page.length).toBe(2);
  expect([first!.continueCursor, second!.page.length]).toEqual([end, 2]);
});
