import { afterEach } from 'vitest';

// The testing library takes its screens away after each test when it finds this.
Object.assign(globalThis, { afterEach });

afterEach(() => {
  localStorage.clear();
});
