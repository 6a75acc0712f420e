import { expect, it, vi } from 'vitest';

import { showAlert } from '@/platform/alert';

import { agreesTo } from './agrees-to';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn() }));

it('asks in words that no name can turn around', () => {
  void agreesTo('Delete', 'Delete “\u202etxt.exe”?', 'Chats in “\u2067Tides” stay.');
  expect(showAlert).toHaveBeenCalledWith('Delete “\ufffdtxt.exe”?', 'Chats in “\ufffdTides” stay.', expect.anything(), expect.anything());
});
