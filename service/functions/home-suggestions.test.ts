/*
 * Follows the suggestions of one account through dismissing and replenishing. `offered` joins the
 * visible ones and the reserve into one list in order, since a dismissal moves later ones up from
 * one to the other.
 */
import { makeFunctionReference } from 'convex/server';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { functions } from '.';
import { startTestBackend } from '../backend/testing';

type Suggestions = Record<'visible' | 'reserve', { prompt: string; icon: string }[]>;

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeEach(async () => (service = await startTestBackend(functions)));
afterEach(() => service.close());

test('a suggestion is gone once dismissed, and new ones come on request, but never one that is there already', async () => {
  service.backend.setPace(20);
  const client = service.client('ana');
  const offered = async () => {
    const { visible, reserve } = (await client.query(makeFunctionReference<'query'>('homeSuggestions:get'), {})) as Suggestions;
    return [...visible, ...reserve].map(({ prompt }) => prompt);
  };
  const first = await offered();
  for (const prompt of first.slice(0, 4)) await client.mutation(makeFunctionReference<'mutation'>('homeSuggestionRows:dismiss'), { prompt });
  // Six less four leaves the last two, in their old order.
  expect(await offered()).toEqual(first.slice(4));

  await client.action(makeFunctionReference<'action'>('homeSuggestionRows:replenish'), { shown: 4 });
  // Polled, since the new ones come some time after the action has returned.
  await vi.waitFor(async () => expect((await offered()).length).toBe(6));
  // A set drops repeats, so six here means that no prompt came twice.
  expect(new Set(await offered()).size).toBe(6);
});
