import { expect, it, vi } from 'vitest';

import { run } from './run';

it('tells a failure under its title, and nothing of a success', async () => {
  run("Couldn't pin thread", Promise.resolve());
  run("Couldn't delete thread", Promise.reject(new Error('Uncaught Error: Thread not found')));
  const dialog = await vi.waitUntil(() => document.querySelector('dialog'));
  expect(dialog.textContent).toBe("Couldn't delete threadThat thread is gone — someone deleted it already.OK");
  dialog.querySelector('button')!.click();
  expect(document.querySelector('dialog[open]')).toBeNull();
});
