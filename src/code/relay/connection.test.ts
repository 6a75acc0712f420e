import http from 'node:http';

import * as fc from 'fast-check';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { WebSocket as NodeSocket } from 'ws';

import { accountByEmail } from '../../../service/auth/accounts';
import { startService, type Service } from '../../../service/server';
import { createTicket } from '../../../service/web/relay';
import { createConnection, type Connection } from './connection';
import { CLOSE, closeReason, UNREACHABLE } from './reasons';

describe('with a relay', () => {
  let service: Service;
  let line: Connection;
  let tickets = 0;
  const account = accountByEmail('demo@example.com')?.id ?? '';

  beforeAll(async () => void (service = await startService({ port: 0 })));
  afterAll(() => service.close());
  beforeEach(() => {
    tickets = 0;
    const url = `${service.url.replace('http', 'ws')}/code`;
    const ticket = async () => {
      tickets += 1;
      return { url, ticket: createTicket(account, 'studio') };
    };
    line = createConnection({ ticket, WebSocket: NodeSocket as never });
  });
  afterEach(async () => {
    line.close();
    await befall({});
  });

  /** What the far side does from now on. */
  const befall = (fault: object) =>
    new Promise<void>((resolve) => {
      const answered = (response: http.IncomingMessage) => response.resume().on('end', () => resolve());
      http.request(`${service.url}/service/line`, { method: 'POST' }, answered).end(JSON.stringify({ account, ...fault }));
    });

  it('makes calls, follows a stream and tells a refusal from a lost line', async () => {
    await expect(line.call('test.echo', { a: 1 })).resolves.toEqual({ a: 1 });
    await expect(line.call('test.nothing', {})).rejects.toMatchObject({ name: 'RpcError', tag: 'UnknownMethod', lost: false });
    const counted: unknown[] = [];
    await new Promise<void>((resolve) => {
      line.stream({
        tag: 'test.count',
        payload: () => ({ to: 4 }),
        onValues: (values) => counted.push(...values),
        onEnd: () => (resolve(), 'stop'),
      });
    });
    expect(counted).toEqual([0, 1, 2, 3]);

    const cut = expect(line.call('test.wait', 5000)).rejects.toMatchObject({ lost: true });
    await befall({ close: CLOSE.crowded, reason: 'The computer fell behind.' });
    await cut;
    expect(line.state).toEqual({ kind: 'down', reason: 'crowded', message: 'Sync was interrupted. Reconnecting…' });
  });

  it('replaces a refused ticket once at once, and waits when the next is refused too', async () => {
    await line.call('test.echo', 0);
    await befall({ close: CLOSE.ticket });
    await vi.waitFor(() => expect(line.state).toMatchObject({ kind: 'down', reason: 'lost' }));
    expect(tickets).toBe(2);
    await new Promise((resolve) => setTimeout(resolve, 900));
    expect(tickets).toBe(3);
  });

  it('keeps what is called while a refused ticket is replaced', async () => {
    await line.call('test.echo', 0);
    const changed = vi.fn();
    line.subscribe(changed);
    await befall({ close: CLOSE.ticket, times: 0 });
    await vi.waitFor(() => expect(tickets).toBe(2));
    await expect(line.call('test.echo', 1)).resolves.toBe(1);
    expect(changed).not.toHaveBeenCalled();
  });
});

it('shows the words of a far side that closed, but not those of the system', () => {
  expect(closeReason(CLOSE.offline, 'Studio Mac is offline.').message).toBe('Studio Mac is offline.');
  expect(closeReason(1006, 'Software caused connection abort')).toEqual({ reason: 'lost', message: UNREACHABLE });
});

/** A socket whose far side does what the test says. It closes with a code only once it is open, as real ones do. */
class FakeSocket {
  static live = new Set<FakeSocket>();
  onopen?: (() => void) | null;
  onmessage?: ((event: { data: string }) => void) | null;
  onclose?: ((event: { code: number; reason: string }) => void) | null;
  isOpen = false;
  private calls: string[] = [];

  constructor() {
    FakeSocket.live.add(this);
  }
  send(frame: string) {
    if (!this.isOpen) throw new Error('Not open');
    const { _tag: tag, id } = JSON.parse(frame) as { _tag: string; id: string };
    if (tag === 'Request') this.calls.push(id);
  }
  close() {
    FakeSocket.live.delete(this);
  }
  open() {
    if (this.isOpen) return;
    this.isOpen = true;
    this.onopen?.();
  }
  answer() {
    const frames = this.calls.splice(0).map((requestId) => ({ _tag: 'Exit', requestId, exit: { _tag: 'Success' } }));
    if (this.isOpen) this.onmessage?.({ data: JSON.stringify(frames) });
  }
  hangUp(code: number) {
    FakeSocket.live.delete(this);
    this.onclose?.({ code: this.isOpen ? code : 1006, reason: '' });
  }
}

/** Seconds until the next attempt, by the count of those before. */
const WAITS: Record<string, number[]> = {
  offline: [10],
  outdated: [120],
  crowded: [15],
  unavailable: [3, 6, 12, 24, 30],
  refused: [5, 10, 20, 40, 60],
  lost: [0.3, 1, 2, 4, 8, 15],
};

describe('whatever happens', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  const step = fc.oneof(
    fc.constantFrom('open', 'answer', 'call', 'stream', 'cancel', 'refuse', 'grant', 'poke'),
    fc.constantFrom(1000, 1006, ...Object.values(CLOSE)),
    fc.constantFrom(100, 400, 3000, 11_000, 31_000, 130_000).map((ms) => ({ ms })),
  );

  it('has one socket at most, tries no sooner than it may, and settles every call', async () => {
    await fc.assert(
      fc.asyncProperty(fc.array(step, { minLength: 5, maxLength: 60 }), async (steps) => {
        FakeSocket.live.clear();
        let isRefused = false;
        let calls = 0;
        let settled = 0;
        let downAt = 0;
        let downs = 0;
        let replaced = 0;
        const cancels: (() => void)[] = [];
        const ticket = async () => {
          expect(FakeSocket.live.size).toBe(0);
          if (line?.state.kind === 'open') replaced += 1;
          if (isRefused) throw new Error('No.');
          return { url: 'ws://relay', ticket: 't' };
        };
        let line: Connection | undefined;
        line = createConnection({ ticket, WebSocket: FakeSocket as never });
        const of = line;
        let before = of.state;
        of.subscribe(() => {
          if (before.kind === 'down' && of.state.kind === 'connecting' && downs > 0) {
            const waits = WAITS[before.reason] ?? [];
            // Any count of attempts is at least that of the row's beginning.
            expect(Date.now() - downAt).toBeGreaterThanOrEqual((waits[0] ?? 0) * 1000);
          }
          before = of.state;
          if (of.state.kind === 'down') {
            downAt = Date.now();
            downs += 1;
          }
        });

        for (const each of steps) {
          const [socket] = FakeSocket.live;
          if (each === 'open') socket?.open();
          else if (each === 'answer') socket?.answer();
          else if (each === 'refuse' || each === 'grant') isRefused = each === 'refuse';
          else if (each === 'call') {
            calls += 1;
            const note = () => void (settled += 1);
            of.call('test', 0).then(note, note);
          } else if (each === 'stream') cancels.push(of.stream({ tag: 'test', payload: () => 0, onValues: () => {} }));
          else if (each === 'cancel') cancels.pop()?.();
          else if (each === 'poke') {
            downs = 0;
            of.poke();
          } else if (typeof each === 'number') socket?.hangUp(each);
          else await vi.advanceTimersByTimeAsync(each.ms);
          await vi.advanceTimersByTimeAsync(0);
          expect(FakeSocket.live.size).toBeLessThanOrEqual(1);
        }
        expect(replaced).toBeLessThanOrEqual(1 + steps.filter((each) => each === 'answer').length);
        of.close();
        await vi.advanceTimersByTimeAsync(200_000);
        expect([settled, FakeSocket.live.size, vi.getTimerCount()]).toEqual([calls, 0, 0]);
      }),
      { seed: 16, numRuns: 300 },
    );
  });

  it.each(Object.entries(WAITS))('waits longer and longer when the line is %s', async (reason, waits) => {
    const times: number[] = [];
    const ticket = async () => {
      times.push(Date.now());
      throw Object.assign(new Error('No.'), { reason });
    };
    const line = createConnection({ ticket, WebSocket: FakeSocket as never });
    await vi.advanceTimersByTimeAsync(waits.reduce((sum, wait) => sum + wait, 0) * 1000);
    line.close();
    expect(times.slice(1).map((time, index) => (time - (times[index] ?? 0)) / 1000)).toEqual(waits);
  });

  it('tries anew when a socket neither opens nor closes', async () => {
    FakeSocket.live.clear();
    const line = createConnection({ ticket: async () => ({ url: 'ws://relay', ticket: 't' }), WebSocket: FakeSocket as never });
    await vi.advanceTimersByTimeAsync(0);
    const [stuck] = FakeSocket.live;
    await vi.advanceTimersByTimeAsync(31_000);
    const [next] = FakeSocket.live;
    expect([line.state.kind, FakeSocket.live.size, next === stuck]).toEqual(['connecting', 1, false]);
    next?.open();
    expect(line.state.kind).toBe('open');
    line.close();
  });

  it('hangs up on a line that fell silent', async () => {
    const line = createConnection({ ticket: async () => ({ url: 'ws://relay', ticket: 't' }), WebSocket: FakeSocket as never });
    FakeSocket.live.clear();
    await vi.advanceTimersByTimeAsync(0);
    const [socket] = FakeSocket.live;
    socket?.open();
    await vi.advanceTimersByTimeAsync(25_000);
    expect(line.state.kind).toBe('open');
    await vi.advanceTimersByTimeAsync(5000);
    expect([line.state.kind, FakeSocket.live.has(socket!)]).toEqual(['down', false]);
    line.close();
  });
});
