/*
 * The hooks run here against a mocked Convex client and a mocked alert, to check when a choice of
 * units shows, when it is sent and what a failure undoes. The chosen value lives in the module, so
 * it outlasts a test and has to be set back before the next.
 */
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { resolveWeatherUnits, useChooseUnits, useUnits, type UnitChoice } from './units';

/**
 * `vi.mock` is hoisted above the imports, so what its factories use must be hoisted too.
 */
const phone = vi.hoisted(() => ({ client: { mutation: vi.fn() }, showAlert: vi.fn() }));
vi.mock('convex/react', async (original) => ({ ...(await original<object>()), useConvex: () => phone.client }));
vi.mock('@/platform/alert', () => ({ showAlert: phone.showAlert }));

let result: { readonly current: { units: UnitChoice; choose: (choice: UnitChoice) => void } };
const choose = (choice: UnitChoice) => act(async () => result.current.choose(choice));

// Going back to "auto" may itself send a mutation, so the recorded calls are cleared afterwards.
// Clearing keeps the resolved value.
beforeEach(async () => {
  result = renderHook(() => ({ units: useUnits(), choose: useChooseUnits() })).result;
  phone.client.mutation.mockResolvedValue(null);
  await choose('auto');
  vi.clearAllMocks();
});

it('shows a choice at once and reports it', async () => {
  await choose('metric');
  // The same choice again sends nothing, hence the single call below.
  await choose('metric');
  expect(result.current.units).toBe('metric');
  expect(phone.client.mutation.mock.calls.map(([, args]) => args)).toEqual([{ unitsSystem: 'metric' }]);
  expect(resolveWeatherUnits('imperial')).toEqual({ temp: 'F', wind: 'mph' });
});

it('goes back to what the backend has, whatever was chosen in between', async () => {
  phone.client.mutation.mockImplementation(async () => Promise.reject(new Error('No room')));
  act(() => {
    result.current.choose('metric');
    result.current.choose('imperial');
  });
  // Neither failure has arrived yet, so the newest choice shows.
  expect(result.current.units).toBe('imperial');
  // An empty async act lets the pending rejections run.
  await act(async () => {});
  // Going back to the value before the last choice would give "metric", which was never saved.
  expect(result.current.units).toBe('auto');
  expect(phone.showAlert.mock.calls).toEqual(Array(2).fill(["Couldn't save your units", 'No room']));
});

it('leaves a newer choice alone when an older one fails', async () => {
  // Only the first call fails; the second gets the resolved value from `beforeEach`.
  phone.client.mutation.mockRejectedValueOnce(new Error('No room'));
  await act(async () => {
    result.current.choose('metric');
    result.current.choose('imperial');
  });
  expect(result.current.units).toBe('imperial');
});
