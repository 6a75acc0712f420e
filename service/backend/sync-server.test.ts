/*
 * Starts a service with a few small note functions for each test and drives it through clients, to
 * check live queries, refusals, tokens, broken connections, delays and faults on demand. The
 * running service is kept in one variable that the helpers and the closing hook share, so a test
 * has to start it before anything else. Faults are set on the service's switches, mostly for the
 * account `ana` that the clients use. Many mutation results are simply the length of the text that
 * was sent.
 */
import { makeFunctionReference } from 'convex/server';
import { ConvexError, v } from 'convex/values';
import { afterEach, expect, test, vi } from 'vitest';

import { action, functionsOf, mutation, openQuery, query } from './functions';
import { table } from './tables';
import { makeToken, startTestBackend } from './testing';

type Note = { id: string; folder: string; text: string };

const notes = table<Note>('notes');
const listings: string[] = [];

const functions = functionsOf({
  notes: {
    list: query({ folder: v.string() }, ({ db }, { folder }) => {
      // Records each run rather than each answer, so a rerun that gives the same result as before
      // still shows.
      listings.push(folder);
      return db.find(notes, { folder }).map(({ text }) => text);
    }),
    add: mutation({ folder: v.string(), text: v.string(), style: v.optional(v.object({ bold: v.boolean() })) }, ({ db }, { folder, text }) => {
      // The row is added before the throws below, so that a refused call has something to undo.
      db.add(notes, { folder, text });
      if (text === 'forbidden') throw new ConvexError('Nobody may write that.');
      if (text === 'broken') throw new Error('Folder not found');
      return text.length;
    }),
    addSlowly: action({ text: v.string() }, async ({ transact }, { text }) => {
      await new Promise((resolve) => setTimeout(resolve, 5));
      // Thrown before the transaction begins, unlike in the mutation above, so here there is no
      // row to undo.
      if (text === 'forbidden') throw new ConvexError({ code: 'refused' });
      return transact(({ db }) => db.add(notes, { folder: 'a', text }).text);
    }),
    count: openQuery({}, () => 3),
  },
});

/**
 * References put a colon between module and function, while switches take the name with a dot, as
 * in `notes.list`.
 */
const list = makeFunctionReference<'query', { folder: string }, string[]>('notes:list');
const count = makeFunctionReference<'query'>('notes:count');
const add = makeFunctionReference<'mutation'>('notes:add');
const addSlowly = makeFunctionReference<'action'>('notes:addSlowly');

let service: Awaited<ReturnType<typeof startTestBackend>>;
/**
 * A port is given only to bring a service back where an existing client will look for it.
 */
const start = async (port?: number) => (service = await startTestBackend(functions, port));
afterEach(() => service.close());

/**
 * A success becomes text as well, so a call that should have been refused fails the comparison
 * instead of passing unseen.
 */
const textOf = (promise: Promise<unknown>) => promise.then(String, (error: Error) => error.message);

test('a live query runs again when what it read has changed, and only then', async () => {
  await start();
  const mine = service.client('ana');
  const seen: string[][] = [];
  mine.onUpdate(list, { folder: 'a' }, (texts) => seen.push(texts));
  // The first answer has to be in before the record is emptied, or the query's first run would
  // count as a rerun.
  await vi.waitFor(() => expect(seen).toEqual([[]]));
  listings.length = 0;

  // Neither write meets what the query read: this one goes to another folder, the next to another
  // account's rows.
  await mine.mutation(add, { folder: 'b', text: 'elsewhere' });
  await service.client('ben').mutation(add, { folder: 'a', text: 'not hers' });
  expect(listings).toEqual([]);

  await service.client('ana').mutation(add, { folder: 'a', text: 'from her other device' });
  await vi.waitFor(() => expect(seen).toEqual([[], ['from her other device']]));
  // One entry for three writes: only the last one touched the folder and account that the query
  // had read.
  expect(listings).toEqual(['a']);
});

test('an optimistic update gives way to the answer without the old state in between', async () => {
  await start();
  const client = service.reactClient('ana');
  const watch = client.watchQuery(list, { folder: 'a' });
  const seen: unknown[] = [];
  watch.onUpdate(() => seen.push(watch.localQueryResult()));
  await vi.waitFor(() => expect(seen).toEqual([[]]));
  await client.mutation(add, { folder: 'a', text: 'real' }, { optimisticUpdate: (store) => store.setQuery(list, { folder: 'a' }, ['expected']) });
  // The comparison is exact, so falling back to the empty list between the expected and the real
  // text would add an entry and fail.
  expect(seen).toEqual([[], ['expected'], ['real']]);
});

// Each row gives a title, a function, its arguments and the words to expect. `[^]*` also matches
// the line breaks before the path. An extra field is reported at the object that holds it,
// `.style`, but a wrong value at the field itself, `.text`.
test.each([
  ['an unknown function', 'notes:missing', {}, /Could not find public function for 'notes:missing'/],
  ['an extra field', 'notes:add', { folder: 'a', text: '', progress: true }, /extra field `progress`/],
  ['an extra field further in', 'notes:add', { folder: 'a', text: '', style: { bold: true, width: 1 } }, /extra field `width`[^]*Path: \.style/],
  ['a missing field', 'notes:add', { folder: 'a' }, /missing the required field `text`/],
  ['a value of the wrong type', 'notes:add', { folder: 'a', text: 1 }, /Value does not match validator[^]*Path: \.text/],
  ['a query called as a mutation', 'notes:list', { folder: 'a' }, /as mutation, but it is defined as query/],
  ['a refusal in plain words', 'notes:add', { folder: 'a', text: 'broken' }, /Uncaught Error: Folder not found/],
])('%s is refused in the backend’s words', async (_, name, args, words) => {
  await start();
  // The reference is made from a bare name without argument types, which lets the wrong arguments
  // past the type checker.
  expect(await textOf(service.client('ana').mutation(makeFunctionReference<'mutation'>(name), args))).toMatch(words);
});

test('a refusal meant for the person arrives as data, and nothing of the call stays', async () => {
  await start();
  const client = service.client('ana');
  await expect(client.mutation(add, { folder: 'a', text: 'forbidden' })).rejects.toMatchObject({ data: 'Nobody may write that.' });
  await expect(client.action(addSlowly, { text: 'forbidden' })).rejects.toMatchObject({ data: { code: 'refused' } });
  expect(await client.action(addSlowly, { text: 'slow' })).toBe('slow');
  // Only `slow` is left, so the row that the refused mutation had already added was undone.
  expect(await client.query(list, { folder: 'a' })).toEqual(['slow']);
});

test('without a good token only open queries answer', async () => {
  await start();
  const client = service.client();
  expect(await client.query(count, {})).toBe(3);
  expect(await textOf(client.query(list, { folder: 'a' }))).toContain('Not authenticated');
  expect(await textOf(client.mutation(add, { folder: 'a', text: '' }))).toContain('Not authenticated');

  const states: boolean[] = [];
  client.setAuth(async () => 'not a token', (state) => states.push(state));
  await vi.waitFor(() => expect(states).toEqual([false]));
});

// Cut before, the function has not run, and the client's repeat is its first run. Cut after, the
// repeat finds the answer kept under its request id and does not run the function again.
test.each(['before', 'after'] as const)('a mutation whose connection breaks %s it runs is stored once', async (when) => {
  await start();
  const client = service.client('ana');
  // Waiting for an answer makes sure that the connection stands before the trap is set.
  expect(await client.query(list, { folder: 'a' })).toEqual([]);
  service.backend.switches.setTrap({ kind: 'cut', call: 'notes.add', when }, 'ana');
  expect(await client.mutation(add, { folder: 'a', text: 'once' })).toBe(4);
  expect(await client.query(list, { folder: 'a' })).toEqual(['once']);
});

test('a refused mutation whose answer was lost runs when it comes again', async () => {
  await start();
  const client = service.client('ana');
  expect(await client.query(list, { folder: 'a' })).toEqual([]);
  service.backend.switches.setTrap({ kind: 'fail', call: 'notes.add', words: 'Out of order' }, 'ana');
  // The first trap makes the call fail and this one loses the refusal on its way. Refusals are not
  // kept for repeats, so the second attempt runs afresh, with both traps spent, and gives 4.
  service.backend.switches.setTrap({ kind: 'cut', call: 'notes.add', when: 'after' }, 'ana');
  expect(await client.mutation(add, { folder: 'a', text: 'once' })).toBe(4);
});

// In the first case the connection stays up while its token goes bad; in the second it is cut, so
// the client has to come back and present a token again.
test.each([
  ['meets a run-out token', () => {}],
  ['comes back with a refused one', () => service.sync.cut()],
])('a mutation that %s waits for a good token and runs once', async (_, interrupt) => {
  await start();
  const client = service.client();
  const tokens: string[] = [];
  // Makes a new token at each request and notes it; push returns the new length, so one less is
  // the index of the token just added.
  client.setAuth(async () => tokens[tokens.push(makeToken('ana')) - 1]);
  expect(await client.query(list, { folder: 'a' })).toEqual([]);
  // Both tokens must have been handed out before they are revoked, so that the next one the client
  // asks for is good.
  await vi.waitFor(() => expect(tokens).toHaveLength(2));
  for (const token of tokens) service.revoked.add(token);
  interrupt();
  expect(await client.mutation(add, { folder: 'a', text: 'late' })).toBe(4);
  expect(await client.query(list, { folder: 'a' })).toEqual(['late']);
});

test('a client that has seen later times than a restarted service still settles its calls', async () => {
  const first = await start();
  const client = first.client('ana');
  // Moves the service's time far ahead: milliseconds times two million is about twice the
  // nanoseconds since 1970.
  first.backend.observe(first.backend.timestamp + BigInt(Date.now()) * 2_000_000n);
  await client.mutation(add, { folder: 'a', text: 'first' });
  await first.stop();
  // The same port lets the old client reconnect. It names the latest time it has seen when it
  // does, and the new service takes note of that before it answers.
  await start(first.port);
  expect(await client.mutation(add, { folder: 'a', text: 'second' })).toBe(6);
  // The closing hook now acts on the second service, and this client was made by the first.
  await client.close();
});

test('a delay holds each call back but not their order', async () => {
  await start();
  const client = service.client('ana');
  // Connects beforehand, so that the time measured below covers the calls alone.
  await client.query(list, { folder: 'a' });
  service.backend.switches.setDelay(300, 'ana');
  const texts = Array.from({ length: 20 }, (_, index) => String(index));
  const begun = performance.now();
  // All twenty are sent at once and each is due 300 ms after its own arrival, so together they
  // take little more than one delay.
  await Promise.all(texts.map((text) => client.mutation(add, { folder: 'a', text })));
  const took = performance.now() - begun;
  expect(took).toBeGreaterThan(290);
  // One after the other they would take six seconds.
  expect(took).toBeLessThan(4000);
  service.backend.switches.setDelay(0, 'ana');
  // The rows must stand in the order of sending, 0 to 19, which shows that no call overtook
  // another.
  expect(await client.query(list, { folder: 'a' })).toEqual(texts);
});

test('a call fails on demand, once, and a live query comes back when its data changes', async () => {
  await start();
  const client = service.client('ana');
  const { switches } = service.backend;
  // Both traps wait for the same function and are taken in the order they were set: the first call
  // meets the plain words, the second the data.
  for (const trap of [{ words: 'Out of order' }, { words: '', data: 'Come back later.' }]) switches.setTrap({ kind: 'fail', call: 'notes.add', ...trap }, 'ana');
  expect(await textOf(client.mutation(add, { folder: 'a', text: '1' }))).toContain('Uncaught Error: Out of order');
  await expect(client.mutation(add, { folder: 'a', text: '2' })).rejects.toMatchObject({ data: 'Come back later.' });

  // Set without an account, so it holds for everyone; it is still used up by the first run that
  // meets it.
  switches.setTrap({ kind: 'fail', call: 'notes.list', words: 'Out of order' });
  const seen: unknown[] = [];
  client.onUpdate(list, { folder: 'a' }, (texts) => seen.push(texts), () => seen.push('failed'));
  await vi.waitFor(() => expect(seen).toEqual(['failed']));
  // Only a write that touches what a query read makes it run again, so the failed run must have
  // left its reads behind. The trap is spent by then, and the rerun succeeds.
  await client.mutation(add, { folder: 'a', text: '3' });
  await vi.waitFor(() => expect(seen).toEqual(['failed', ['3']]));
});

test('an older backend can be played, which lacks a field or a function', async () => {
  await start();
  const client = service.client('ana');
  // Fields and functions share one list of names. `bold` is declared, yet it is refused inside
  // `style`, because the walk goes down into nested objects.
  service.backend.switches.setLacks(['bold', 'notes.addSlowly'], 'ana');
  expect(await textOf(client.mutation(add, { folder: 'a', text: '', style: { bold: true } }))).toContain('extra field `bold`');
  expect(await textOf(client.action(addSlowly, { text: '' }))).toContain('Could not find public function');
  // The same mutation still works for a caller that leaves the lacking field out.
  expect(await client.mutation(add, { folder: 'a', text: '' })).toBe(0);
});
