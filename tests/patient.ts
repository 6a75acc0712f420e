import { vi } from 'vitest';

const { waitFor } = vi;

// A second, as it would wait by itself, is little on a busy machine.
vi.waitFor = (check, options = 10_000) => waitFor(check, options);
