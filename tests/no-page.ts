import { builtinEnvironments, type Environment } from 'vitest/runtime';

/** Resolves modules as for a browser, and leaves the page to `unit-setup.ts`. */
export default {
  ...builtinEnvironments['happy-dom'],
  setup: () => ({ teardown() {} }),
} satisfies Environment;
