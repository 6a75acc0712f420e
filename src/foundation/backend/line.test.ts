import { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { startTestBackend } from '../../../service/backend/testing';
import { functions } from '../../../service/functions';
import { loseLine } from '../../../tests/lose-line';
import { api } from './api';
import { askAhead, becameOf, connectionOf, hasJustCarried, holdToLine, untilDone, upToDate } from './line';
import type { Receipt } from './receipt';
import { final, mutation, query } from './reference';

vi.mock('@clerk/expo', () => ({ getClerkInstance: vi.fn() }));

const create = mutation<{ name: string }, { folderId: string }>('folders:createFolder');
const listed = query('folders:listForCurrentUser');
const createForGood = mutation<{ name: string }>('folders:createFolder');

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  client = holdToLine(service.reactClient('ana'));
  await upToDate(client);
});
afterEach(() => service.close());

const names = async () => {
  const other = service.reactClient('ana');
  await vi.waitFor(async () => expect(await other.query(listed, {})).toBeDefined());
  return ((await other.query(listed, {})) as { name: string }[]).map(({ name }) => name);
};

const goOffline = () => loseLine(service, client);

it('refuses a call without a line, and never does it later', async () => {
  const back = await goOffline();
  await expect(client.mutation(create, { name: 'Late' })).rejects.toThrow('Offline');
  await back();
  expect(await names()).not.toContain('Late');
});

it('answers a query with what is there now, also one that a screen follows', async () => {
  const list = client.watchQuery(listed, {});
  const stop = list.onUpdate(() => {});
  expect(await client.query(listed, {})).toEqual([]);
  const back = await goOffline();
  service.backend.mutation('folders:createFolder', { name: 'Elsewhere' }, { account: 'ana', origin: '' });
  const answer = client.query(listed, {});
  expect(list.localQueryResult()).toEqual([]);
  await back();
  expect(await answer).toEqual([expect.objectContaining({ name: 'Elsewhere' })]);
  stop();
});

it('carries a call over a short gap, and runs it once', async () => {
  service.backend.switches.setTrap({ kind: 'cut', call: 'folders.createFolder', when: 'after' });
  await client.mutation(create, { name: 'Once' });
  expect((await names()).filter((name) => name === 'Once')).toEqual(['Once']);
});

it('learns what became of a call, and keeps one from running that has not arrived by then', async () => {
  let receipt: Receipt | undefined;
  const noted = { leaves: (left: Receipt) => void (receipt = left) };
  const answer = await client.mutation(create, { name: 'There' }, noted as object);
  expect(await becameOf(client, receipt!)).toEqual({ answer });

  const number = 1000;
  expect(await becameOf(client, { ...receipt!, number })).toBeNull();
  Object.assign((client as unknown as { sync: object }).sync, { _nextRequestId: number });
  await client.mutation(create, { name: 'On its way for long' });
  expect(await names()).toEqual(['There']);
});

it('takes back what lost its line on the way, with what it showed', async () => {
  const list = client.watchQuery(api.threads.listForCurrentUser, {});
  const stop = list.onUpdate(() => {});
  await vi.waitFor(() => expect(list.localQueryResult()).toBeDefined());
  const before = list.localQueryResult();
  service.sync.stall(60_000);
  const lost = client.mutation(create, { name: 'Lost' }, {
    optimisticUpdate: (store) => store.setQuery(api.threads.listForCurrentUser, {}, 'shown'),
  });
  expect(list.localQueryResult()).toBe('shown');
  const back = await goOffline();
  await expect(lost).rejects.toThrow('The connection dropped');
  expect(list.localQueryResult()).toEqual(before);
  await back();
  expect(await names()).not.toContain('Lost');
  stop();
});

it('hands nothing that is final to a line that only looks whole', async () => {
  final(createForGood);
  service.sync.stall(7000);
  expect(connectionOf(client)).toBe('there');
  await expect(client.mutation(createForGood, { name: 'Final' })).rejects.toThrow('Offline');
  await new Promise((resolve) => setTimeout(resolve, 1500));
  expect(await names()).not.toContain('Final');
});

it('does what is final on a line that is only slow', async () => {
  final(createForGood);
  service.backend.switches.setDelay(3500, 'ana');
  await client.mutation(createForGood, { name: 'Slow' });
  service.backend.switches.setDelay(0, 'ana');
  expect(await names()).toContain('Slow');
});

it('does what outlasts the line after a look at what is true by then', async () => {
  const back = await goOffline();
  const open = new Set(['wanted', 'unwanted']);
  const work = (name: string) =>
    untilDone(client, {
      look: async () => (open.has(name) ? undefined : 'left'),
      call: async () => (await client.mutation(create, { name }), 'done'),
    });
  const both = Promise.all([work('wanted'), work('unwanted')]);
  open.delete('unwanted');
  await back();
  expect(await both).toEqual(['done', 'left']);
  expect(await names()).toEqual(expect.arrayContaining(['wanted']));
  expect(await names()).not.toContain('unwanted');
});

it('is asked ahead while somebody writes, so that what they send needn’t wait', async () => {
  const pass = (ms: number) => vi.setSystemTime(Date.now() + ms);
  vi.useFakeTimers({ toFake: ['Date'] });
  pass(10_000);
  expect(hasJustCarried(client)).toBe(false);
  askAhead(client);
  await vi.waitFor(() => expect(hasJustCarried(client)).toBe(true));
  vi.useRealTimers();
});

it('sends nothing over a later connection that lost its own just before the phone fell asleep', async () => {
  vi.useFakeTimers();
  const lines: Line[] = [];
  const sent: string[] = [];
  class Line {
    onopen = () => {};
    onclose = (_: object) => {};
    onmessage = (_: object) => {};
    constructor() {
      lines.push(this);
      setTimeout(() => this.onopen(), 150);
    }
    /** Answers queries, and nothing else. */
    send(words: string) {
      sent.push(words);
      const { type, baseVersion, newVersion, modifications } = JSON.parse(words);
      if (type !== 'ModifyQuerySet') return;
      const version = (querySet: number) => ({ querySet, identity: 0, ts: 'AAAAAAAAAAA=' });
      const changes = modifications.map((each: { type: string; queryId: number }) =>
        each.type === 'Add' ? { type: 'QueryUpdated', queryId: each.queryId, value: null, logLines: [], journal: null } : { type: 'QueryRemoved', queryId: each.queryId },
      );
      const answer = { type: 'Transition', startVersion: version(baseVersion), endVersion: version(newVersion), modifications: changes };
      setTimeout(() => this.onmessage({ data: JSON.stringify(answer) }));
    }
    close() {}
  }
  const real = holdToLine(new ConvexReactClient('https://backend.convex.cloud', { webSocketConstructor: Line as never, logger: false }));
  await vi.advanceTimersByTimeAsync(200);
  const told = expect(real.mutation(api.threads.markThreadSeen, { threadId: 'a' })).rejects.toThrow('The connection dropped');
  await vi.advanceTimersByTimeAsync(500);
  lines[0]!.onclose({ code: 1006, reason: '' });
  await vi.advanceTimersByTimeAsync(0);
  vi.setSystemTime(Date.now() + 3_600_000);
  await vi.advanceTimersByTimeAsync(3000);
  await told;
  expect([lines.length, sent.filter((words) => words.includes('markThreadSeen')).length]).toEqual([2, 1]);
  void real.close();
  vi.useRealTimers();
});
