import { afterAll, afterEach } from 'vitest';

import { becomePhoneEngine } from './phone-engine';

becomePhoneEngine();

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
globalThis.setTimeout = remembered(globalThis.setTimeout);
globalThis.setInterval = remembered(globalThis.setInterval);

afterAll(() => {
  for (const timer of timers) clearTimeout(timer);
});
