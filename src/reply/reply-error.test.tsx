import { render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import type { Limits } from '@/billing/billing-record';

import { LimitBlockCard } from './reply-error';

const now = vi.hoisted(() => ({ limits: {} as Partial<Limits> }));
vi.mock('@/billing/use-billing', () => ({ useReadyBilling: () => ({ limits: now.limits }) }));

it.each([
  ['session_exhausted', { block: { reason: 'session_exhausted', resetsAt: null } }, 'Upgrade'],
  ['session_exhausted', { block: null }, 'Try again'],
  ['uploads_exhausted', { block: null, uploads: { remaining: 0, included: 5, used: 5, nextResetAt: 0 } }, 'Upgrade'],
  ['images_exhausted', { block: null, images: { included: 20, used: 1, nextResetAt: 0 } }, 'Try again'],
] as const)('a reply that %s has stopped looks at the account as it is: %j', (reason, limits, offered) => {
  now.limits = limits;
  render(<LimitBlockCard block={{ reason, resetsAt: null }} onRetry={() => {}} />);
  expect(screen.getByRole('button').textContent).toBe(offered);
});
