/*
 * Mounts and unmounts the skill form hook in turn to show how long its unsaved words last. A new
 * skill's text outlives its page, stays out of an existing skill's form, and goes once the skill
 * is saved or the user is forgotten. The steps share what earlier pages left behind, so their
 * order matters.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';

import { useSkillForm } from './use-skill-form';

/**
 * Hoisted because vi.mock factories run before the module's own constants exist. The mutation
 * resolves at once, so saving succeeds.
 */
const client = vi.hoisted(() => ({ mutation: vi.fn(async () => {}), connectionState: () => ({ isWebSocketConnected: true }) }));
vi.mock('convex/react', () => ({ useConvex: () => client }));
vi.mock('@/kit/pages/use-leave-page', () => ({ useLeavePage: () => ({ onTop: true, leave: () => {} }) }));
vi.mock('@/kit/pages/use-open-plans', () => ({ useOpenPlans: () => () => {} }));

const HAIKU = { id: 'h', name: 'Haiku', description: '', instructions: 'Count.', enabled: true };

it('keeps the words of a new skill until it is added, and gives them to nobody else', async () => {
  const open = (skill: typeof HAIKU | null = null) => renderHook(() => useSkillForm({ skill, names: [], full: false, route: 'route' }));
  const write = ({ result }: ReturnType<typeof open>) =>
    act(() => {
      result.current.name.set('Release notes');
      result.current.instructions.set('Wins first.');
    });
  const page = open();
  write(page);
  page.unmount();

  const old = open(HAIKU);
  expect(old.result.current.instructions.value).toBe('Count.');
  old.unmount();
  const again = open();
  expect([again.result.current.name.value, again.result.current.instructions.value]).toEqual(['Release notes', 'Wins first.']);
  await act(async () => again.result.current.save());
  again.unmount();
  const next = open();
  expect(next.result.current.instructions.value).toBe('');

  write(next);
  // Forgetting comes while the page is still mounted, so this also checks that unmounting doesn't
  // bring the words back.
  forgetUser();
  next.unmount();
  expect(open().result.current.name.value).toBe('');
});
