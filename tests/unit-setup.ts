import { afterEach, vi } from 'vitest';
import { builtinEnvironments } from 'vitest/runtime';

import { becomePhoneEngine } from './phone-engine';

/** Remembers what an object has, to take away later what has been added. */
function asItIs(owner: object) {
  const names = new Set(Object.getOwnPropertyNames(owner));
  return () => {
    for (const name of Object.getOwnPropertyNames(owner)) if (!names.has(name)) Reflect.deleteProperty(owner, name);
  };
}

// Files take turns in a process, as starting one takes longer than most tests. Each has modules and a page of its own.
// The former page goes only now, as React may have had work left on it.
const shared = globalThis as { leavePage?: () => Promise<void> };
await shared.leavePage?.();
vi.resetModules();
const cleanGlobals = asItIs(globalThis);
const { setTimeout, setInterval } = globalThis;
const { waitFor } = vi;
const page = await builtinEnvironments['happy-dom'].setup(globalThis, {});
// All pages have the same classes.
const cleanElements = [Element, HTMLElement].map(({ prototype }) => asItIs(prototype));

// Only the first file of a process finds another engine.
if ('toSorted' in Array.prototype) becomePhoneEngine();

// The testing library takes its screens away after each test when it finds this.
Object.assign(globalThis, { afterEach });

afterEach(() => {
  localStorage.clear();
});

/** Libraries leave timers behind, such as the tidying after an animation, that would go off when the page is gone. */
const timers = new Set<NodeJS.Timeout>();
const remembered = <Start extends (...args: never[]) => unknown>(start: Start) =>
  new Proxy(start, {
    apply(target, self, args) {
      const timer = Reflect.apply(target, self, args) as NodeJS.Timeout;
      timers.add(timer);
      return timer;
    },
  });
globalThis.setTimeout = remembered(setTimeout);
globalThis.setInterval = remembered(setInterval);

// A second, as it would wait by itself, is little on a busy machine.
vi.waitFor = (check, options = 10_000) => waitFor(check, options);

shared.leavePage = async () => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  for (const timer of timers) clearTimeout(timer);
  Object.assign(globalThis, { setTimeout, setInterval });
  vi.waitFor = waitFor;
  await page.teardown(globalThis);
  for (const clean of [cleanGlobals, ...cleanElements]) clean();
};
