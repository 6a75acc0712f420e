import { expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';

import { unlessWritten } from './writing-notes';

const { letGo } = vi.hoisted(() => ({ letGo: vi.fn() }));
vi.mock('@clerk/expo', () => ({ getClerkInstance: vi.fn() }));
vi.mock('@/platform/claims', () => ({ claim: async () => letGo }));

it('lets go of a reply that it was ending when the person left', async () => {
  const end = vi.fn(() => new Promise<void>(() => {}));
  void unlessWritten('reply', end);
  await vi.waitFor(() => expect(end).toHaveBeenCalled());
  expect(letGo).not.toHaveBeenCalled();
  forgetUser();
  await vi.waitFor(() => expect(letGo).toHaveBeenCalled());
});
