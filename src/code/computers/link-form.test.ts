import { ConvexError } from 'convex/values';
import { getFunctionName, type FunctionReference } from 'convex/server';
import { expect, it, vi } from 'vitest';

import { createLinkForm } from './link-form';

const COMPUTER = { ok: true, code: 'BCDF-GHJK', name: 'Desk', platform: 'linux' };

interface Call {
  resolve: (answer: unknown) => void;
  reject: (error: unknown) => void;
}

/** A form whose backend answers when the test says so, oldest question first. */
function open() {
  const asked: [name: string, args: unknown][] = [];
  const waiting: Call[] = [];
  const mutation = (reference: FunctionReference<'mutation'>, args: unknown) => {
    asked.push([getFunctionName(reference), args]);
    return new Promise((resolve, reject) => waiting.push({ resolve, reject }));
  };
  const onCleared = vi.fn();
  const form = createLinkForm({ mutation } as unknown as Parameters<typeof createLinkForm>[0], onCleared);
  const settle = async (end: (call: Call) => void) => {
    end(waiting.shift()!);
    await new Promise((resolve) => setTimeout(resolve, 0));
  };
  return {
    form,
    asked,
    onCleared,
    answer: (value: unknown) => settle((call) => call.resolve(value)),
    fail: (error: unknown) => settle((call) => call.reject(error)),
  };
}

it('links once, however often it is pressed, and keeps the code until then', async () => {
  const { form, asked, answer, fail, onCleared } = open();
  form.type('BCDFGHJK');
  form.type('BCDFGHJK');
  expect(asked).toEqual([['devices:findLink', { code: 'BCDF-GHJK' }]]);
  await answer(COMPUTER);

  form.approve([{ id: 'old' }]);
  form.approve([]);
  form.cancel();
  await fail(new Error('[Request ID: 1] Server Error'));
  expect(form.state.get()).toMatchObject({ step: 'found', error: "Couldn't link Desk. Try again." });
  form.approve([{ id: 'old' }]);
  expect([asked.length, onCleared.mock.calls.length]).toEqual([3, 0]);
  await answer({ ok: true, name: 'Desk' });
  expect(form.state.get()).toEqual({ step: 'linking', name: 'Desk', before: new Set(['old']) });
  expect(onCleared).toHaveBeenCalledOnce();
});

it('takes no answer to a code that has changed since, or after it is gone', async () => {
  const { form, answer, fail } = open();
  form.type('BCDFGHJK');
  form.type('BCDFGHJ');
  form.type('BCDFGHJL');
  await answer(COMPUTER);
  expect(form.state.get().step).toBe('checking');
  await fail(new ConvexError('Nobody shows this.'));
  expect(form.state.get()).toEqual({ step: 'typing', error: 'Nobody shows this.' });

  form.type('BCDFGHJK');
  form.leave();
  await answer(COMPUTER);
  expect(form.state.get().step).toBe('checking');
});
