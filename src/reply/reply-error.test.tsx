/*
 * Checks which button a limit card offers as the account's billing changes. The mocked hook
 * returns one shared object, so each test sets its fields before it renders, and whatever it
 * leaves there is still set for the next.
 */
import { render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import type { Limits } from '@/billing/billing-record';
import type { LimitBlock } from '@/message/limit-sentinel';

import { LimitBlockCard } from './reply-error';

const now = vi.hoisted(() => ({ limits: {} as Partial<Limits>, isPaid: false }));
vi.mock('@/billing/use-billing', () => ({ useReadyBilling: () => now }));

const SHUT = { block: { reason: 'any', resetsAt: null }, uploads: { remaining: 0, included: 5, used: 5, nextResetAt: 0 } };
const FREE = { block: null, uploads: { remaining: 5, included: 5, used: 0, nextResetAt: 0 } };

it.each(['session_exhausted', 'uploads_exhausted'] as const)('a reply that %s has stopped can be tried again once the person has paid', (reason) => {
  // Renders once and then rerenders the same card, so whatever the card remembers lasts from one
  // set of limits to the next.
  const offers = (limits: Partial<Limits>) => {
    now.limits = limits;
    const card = <LimitBlockCard block={{ reason, resetsAt: null } satisfies LimitBlock} onRetry={() => {}} />;
    if (shown) shown.rerender(card);
    else shown = render(card);
    return screen.getByRole('button').textContent;
  };
  // The first and third limits are the same object, yet the expected labels differ. The card
  // therefore has to remember that it saw `SHUT` in between: open limits alone do not prove a
  // payment.
  let shown: ReturnType<typeof render> | undefined;
  // The account hears of the limit a moment later.
  expect([FREE, SHUT, FREE].map(offers)).toEqual(['Upgrade', 'Upgrade', 'Try again']);
});

// Here no shut limits come first; `isPaid` alone has to bring the retry at the first render.
it('knows who has paid since the free week was used up', () => {
  Object.assign(now, { limits: FREE, isPaid: true });
  render(<LimitBlockCard block={{ reason: 'tolvi_exhausted', resetsAt: null }} onRetry={() => {}} />);
  expect(screen.getByRole('button').textContent).toBe('Try again');
});
