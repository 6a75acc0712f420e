/*
 * Checks the life of a step in the task runner: `busy` is held while it runs, a failure leaves
 * feedback and gives one haptic cue, and the runner is free again however the step ends. The
 * haptics are mocked, so that `cue` counts the signals.
 */
import { beforeEach, expect, it, vi } from 'vitest';

import { fail, failField, fieldFeedback } from './step';
import { createTaskRunner } from './task-runner';

/**
 * Hoisted because `vi.mock` moves above the imports, and its factory needs `cue` by then.
 */
const { cue } = vi.hoisted(() => ({ cue: vi.fn() }));
vi.mock('@/foundation/haptics', () => ({ fail: cue }));

// The tests share `cue`, so calls left from one would spoil the count of the next.
beforeEach(() => cue.mockClear());

it('runs one step at a time, and holds the mark until the handlers are through', async () => {
  const runner = createTaskRunner<'submit' | 'google'>();
  // The handler runs before `finally` releases the mark. If this expectation throws, `running`
  // rejects and the test fails.
  const onSuccess = vi.fn(() => expect(runner.state.get().busy).toBe('submit'));
  const second = vi.fn();

  // Not awaited yet: `run` sets `busy` before its first await, so the next call finds the runner
  // taken and returns without calling `second`.
  const running = runner.run('submit', async () => ({ ok: true }), { onSuccess });
  await runner.run('google', second);
  await running;

  expect(second).not.toHaveBeenCalled();
  expect(onSuccess).toHaveBeenCalledOnce();
  expect(runner.state.get()).toEqual({ busy: null, feedback: null });
});

it('shows a failure with one cue, until its own input changes', async () => {
  const runner = createTaskRunner();
  const onFailure = vi.fn();
  await runner.run('submit', async () => failField('password', 'Incorrect password.'), { onFailure });

  const feedback = fieldFeedback('password', 'Incorrect password.');
  expect(onFailure).toHaveBeenCalledWith({ ok: false, feedback });
  expect(cue).toHaveBeenCalledOnce();
  // Neither another input nor the whole form (null) matches 'password', so the feedback stays.
  runner.clear('identifier');
  runner.clear(null);
  expect(runner.state.get().feedback).toEqual(feedback);
  runner.clear('password');
  expect(runner.state.get().feedback).toBeNull();
});

it('ends silently without a result, and is free again after a step that throws', async () => {
  const runner = createTaskRunner();
  const handler = vi.fn();
  await runner.run('google', async () => undefined, { onSuccess: handler, onFailure: handler });
  expect(handler).not.toHaveBeenCalled();
  await expect(runner.run('submit', () => Promise.reject(new Error('A fault')))).rejects.toThrow('A fault');
  await runner.run('submit', async () => fail('Again.'));
  expect(runner.state.get()).toEqual({ busy: null, feedback: { message: 'Again.', field: null } });
  // The one cue is that of 'Again.': a missing result and a thrown error give none.
  expect(cue).toHaveBeenCalledOnce();
});
