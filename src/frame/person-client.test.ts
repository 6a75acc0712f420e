import { beforeEach, expect, it, vi } from 'vitest';

import type { clientOf as ClientOf, retireFormerClients as Retire } from './person-client';

const closed = vi.hoisted(() => [] as number[]);
vi.mock('@/foundation/build-settings', () => ({ convexUrl: 'http://127.0.0.1' }));
vi.mock('@/foundation/backend/client', () => {
  let made = 0;
  return { createConvexClient: () => ({ made: ++made }), retireConvexClient: (client: { made: number }) => closed.push(client.made) };
});

let clientOf: typeof ClientOf;
let retireFormerClients: typeof Retire;
beforeEach(async () => {
  vi.resetModules();
  closed.length = 0;
  ({ clientOf, retireFormerClients } = await import('./person-client'));
});

it('keeps the client of a person, also while the sign-in kit looks who is there', () => {
  const signedOut = clientOf(undefined);
  const ana = clientOf('ana');
  expect(ana).toBe(signedOut);
  expect(clientOf(undefined)).toBe(ana);
  expect(clientOf('ana')).toBe(ana);
  retireFormerClients();
  expect(closed).toEqual([]);
});

it.each([
  ['somebody else', ['ben']],
  ['nobody', [null]],
  ['nobody, and then the same person', [null, 'ana']],
])('gives the place of a person to %s with another client, and closes theirs', (_, next) => {
  const ana = clientOf('ana') as unknown as { made: number };
  const after = next.map(clientOf).at(-1);
  expect(after).not.toBe(ana);
  retireFormerClients();
  retireFormerClients();
  expect(closed).toEqual([ana.made]);
});
