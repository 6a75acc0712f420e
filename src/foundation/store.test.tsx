/*
 * Checks that a store calls its listeners only when the value really changes, which listeners a
 * round reaches when some join or leave during it, and that `useStore` draws the new value.
 */
import { act, render } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { createStore, useStore } from './store';

it('tells its listeners of real changes only', () => {
  const store = createStore(Number.NaN);
  const listener = vi.fn();
  store.subscribe(listener);
  // `NaN === NaN` is false, so a plain comparison would call the listener here; `Object.is` takes
  // the two as identical.
  store.set(Number.NaN);
  expect(listener).not.toHaveBeenCalled();
  store.set(0);
  store.set((current) => current + 1);
  store.set((current) => current);
  expect(store.get()).toBe(1);
  // Two calls: NaN to 0, then 0 to 1. The updater that returns its input adds none.
  expect(listener).toHaveBeenCalledTimes(2);
});

it('includes listeners that join during a round and leaves out those that left', () => {
  const store = createStore(0);
  const heard: string[] = [];
  store.subscribe(() => {
    heard.push('first');
    // `leave` is declared below, but has its value by the time `set` runs this. A Set being
    // iterated skips entries deleted before their turn and still reaches those added.
    leave();
    store.subscribe(() => heard.push('joined'));
  });
  const leave = store.subscribe(() => heard.push('left'));
  store.set(1);
  expect(heard).toEqual(['first', 'joined']);
});

it('draws a component again when it changes', () => {
  const store = createStore('before');
  const Shown = () => <p>{useStore(store)}</p>;
  const { container } = render(<Shown />);
  act(() => store.set('after'));
  expect(container.textContent).toBe('after');
});
