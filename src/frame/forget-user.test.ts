import { expect, it, vi } from 'vitest';

const found: string[] = vi.hoisted(() => []);

const modules = import.meta.glob<object>(['../**/*.{ts,tsx}', '!../**/*.test.*', '!../gallery/**', '!../platform/**', '!../routes/**']);
const sources = import.meta.glob<string>(['../**/*.{ts,tsx}', '!../**/*.test.*', '!../gallery/**', '!../platform/**', '!../routes/**'], { query: '?raw', import: 'default', eager: true });

it('lists', async () => {
  const t = Date.now();
  const RealMap = globalThis.Map;
  class Noted extends RealMap<unknown, unknown> {
    constructor(entries?: Iterable<[unknown, unknown]>) {
      super(entries ?? []);
      const stack = new Error().stack ?? '';
      if (!entries && stack.split('\n')[2]?.includes('/src/')) found.push(stack.split('\n').slice(2, 4).join(' | '));
    }
  }
  globalThis.Map = Noted as MapConstructor;
  const failed: string[] = [];
  let n = 0;
  for (const [file, load] of Object.entries(modules)) {
    if (!/^forgetOnSignOut\(/m.test(sources[file]!)) continue;
    n += 1;
    await load().catch((error: unknown) => failed.push(`${file}: ${String(error).slice(0, 200)}`));
  }
  globalThis.Map = RealMap;
  console.log(Date.now() - t, n, failed, found);
  expect(1).toBe(1);
}, 90_000);
