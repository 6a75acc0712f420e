/*
 * Checks when a browser is made to ask before it closes over unsaved work. The new skill and
 * server forms run through one shared test, with a fake backend client and a fake page whose state
 * the mocks share. The header drafts are tested apart, because they outlive the component in which
 * they were typed.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { endHeadersOfGone, useHeaderDrafts } from './use-header-drafts';
import { useServerForm } from './use-server-form';
import { useSkillForm } from './use-skill-form';

/**
 * Calls to vi.mock are moved above the imports, so what they use has to be hoisted too.
 */
const client = vi.hoisted(() => ({ mutation: vi.fn() }));
vi.mock('convex/react', () => ({ useConvex: () => client }));
const page = vi.hoisted(() => ({ onTop: true }));
// The spread copies onTop at each render, so a form sees a change once it renders again.
vi.mock('@/kit/pages/use-leave-page', () => ({ useLeavePage: () => ({ ...page, leave: () => (page.onTop = false) }) }));
vi.mock('@/kit/pages/use-open-plans', () => ({ useOpenPlans: () => () => {} }));

/**
 * dispatchEvent returns false when a listener prevented the default, which is how a page asks.
 */
const asksBeforeClosing = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

function useNewSkill() {
  const { name, instructions, save } = useSkillForm({ skill: null, names: [], full: false, route: 'skill' });
  return { fields: [name, instructions], save };
}
function useNewServer() {
  const { name, url, save } = useServerForm(null, [], 'server');
  return { fields: [name, url], save };
}

it.each([
  ['skill', useNewSkill],
  ['server', useNewServer],
])('has a browser ask before it closes over a new %s, until the backend has it', async (_, useForm) => {
  // The cases share this object, and leaving in one would carry over to the next.
  page.onTop = true;
  let added = () => {};
  // The save stays pending until added() is called, so the time in between can be checked.
  client.mutation.mockReturnValueOnce(new Promise<void>((resolve) => (added = resolve)));
  const { result, rerender } = renderHook(useForm);
  act(() => result.current.fields.forEach((field) => field.state.set('https://shed.example')));
  expect(asksBeforeClosing()).toBe(true);
  act(() => result.current.save());
  expect(client.mutation).toHaveBeenCalled();
  expect(asksBeforeClosing()).toBe(true);
  await act(async () => added());
  // The fake page is a plain object, whose change renders nothing.
  rerender();
  expect(asksBeforeClosing()).toBe(false);
});

it('asks for a header that was typed as long as its server is there', () => {
  const { result, unmount } = renderHook(() => useHeaderDrafts('shed', undefined, () => {}));
  act(() => result.current.addHeader());
  act(() => result.current.editHeader(result.current.headers[0]!.id, { value: 'sesame' }));
  unmount();
  endHeadersOfGone([{ id: 'shed' }]);
  expect(asksBeforeClosing()).toBe(true);
  endHeadersOfGone([{ id: 'barn' }]);
  expect(asksBeforeClosing()).toBe(false);
});
