/*
 * Runs the conversions of actions, keys and faces on plain values, then the file request with a
 * stubbed `fetch`, then the shared loading of projects. `watchProject` keeps its projects and
 * requests in maps of its module, which outlast a test, so each part of the last test takes a key
 * of its own.
 */
import { afterEach, expect, it, vi } from 'vitest';

import { faceOf, iconOf } from './project-face';
import { actionsOf, keysOf, scriptIdFor, scriptsOf } from './project-records';
import { fetchRelayFiles, isPictureType } from './relay-files';
import { watchProject } from './watch-project';

afterEach(() => vi.unstubAllGlobals());

// A taken id gets a number, beginning with 2. A name that leaves nothing to build an id from
// becomes `action`.
it.each([
  ['Run Tests!', [], 'run-tests'],
  ['Run Tests!', ['run-tests'], 'run-tests-2'],
  ['…', [], 'action'],
])('names the action "%s" beside %j', (name, taken, id) => expect(scriptIdFor(name, new Set(taken))).toBe(id));

it('takes actions, keys and faces over and back', () => {
  // The icon is one that isn't known, so it comes back as `play`. The two sides also name the same
  // flag differently: `runOnSettle` here is `runOnDone` in the action.
  const script = { id: 'a', name: 'A', command: 'make', icon: 'odd', async: true, runOnSettle: true };
  const [action] = actionsOf([script], new Map([['script.a.run', 'mod+k']])) ?? [];
  expect(action).toMatchObject({ icon: 'play', keybinding: 'mod+k', waitForSetup: false, runOnDone: true, stopOnDone: false });
  expect(scriptsOf([action!])[0]).toMatchObject({ id: 'a', async: true, runOnSettle: true, stopOnSettle: false });
  // The key is put in lower case, and `altKey: 1` adds no `alt`, because it isn't `true`.
  expect(keysOf({ key: 'K', shiftKey: true, modKey: true, altKey: 1 })).toBe('mod+shift+k');
  expect(keysOf({ key: '' })).toBeUndefined();
  expect(iconOf(faceOf({ kind: 'lucide', name: 'zap', color: 'none' }))).toEqual({ kind: 'lucide', name: 'zap', color: 'gray' });
});

// Three links are asked for in each case. In the first, the page is turned down by `isPictureType`
// and the last entry has no data yet, so both places hold `undefined`, but only place 2 is listed
// as later.
it.each([
  [{ ok: true, files: [{ type: 'image/png', data: 'A' }, { type: 'text/html', data: 'B' }, { later: true }] }, 200, { ok: true, files: [{ type: 'image/png', data: 'A' }, undefined, undefined], later: [2] }],
  [{ reason: 'busy' }, 200, { ok: false, reason: 'busy' }],
  [null, 404, { ok: false, reason: 'outdated' }],
  [null, 500, { ok: false, reason: 'unavailable' }],
])('reads the files in %j (%i)', async (body, status, files) => {
  // A null body makes `json` reject, as an answer without JSON does. The status alone then decides
  // the reason.
  vi.stubGlobal('fetch', async () => ({ status, json: async () => body ?? Promise.reject(new Error('No JSON')) }));
  expect(await fetchRelayFiles({ url: 'ws://r/code', ticket: 't' }, ['a', 'b', 'c'], isPictureType)).toEqual(files);
});

it('asks once for a project that several show, and not for one that nobody shows any more', async () => {
  const load = vi.fn((_: AbortSignal) => Promise.resolve({ name: 'Garden' }));
  const [first, second, third] = [vi.fn(), vi.fn(), vi.fn()];
  watchProject('k', load, first);
  watchProject('k', load, second);
  // Readers are called in the order in which they joined, so once the second has the project, the
  // first has it too.
  await vi.waitFor(() => expect(second).toHaveBeenCalledWith({ name: 'Garden' }));
  // The project is still fresh, so the third reader gets it during the call itself, and there is
  // nothing to stop.
  expect(watchProject('k', load, third)).toBeUndefined();
  expect([load, first, third].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 1]);

  // This load never settles, so only its readers can end it: the first stop leaves one reader and
  // the request goes on, the second leaves none and aborts it.
  const never = vi.fn((_: AbortSignal) => new Promise<{ name: string }>(() => {}));
  const stops = [watchProject('other', never, first), watchProject('other', never, second)];
  stops[0]?.();
  expect(never.mock.calls[0]?.[0].aborted).toBe(false);
  stops[1]?.();
  expect(never.mock.calls[0]?.[0].aborted).toBe(true);
});
