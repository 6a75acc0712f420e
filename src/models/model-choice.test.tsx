/*
 * Follows a chosen model from the stored key and level to the options of a send, against a test
 * backend that is started anew for each test. The first tests render the hooks and change choices
 * as a person would, while the tables at the end call the resolving and grouping functions
 * directly. Choices and the mode live outside React, so they outlast a render and have to be put
 * back after each test. The tests of the mode also cover when the account's answer may replace the
 * one on the phone.
 */
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { heldAnswer } from '@/foundation/backend/held-answer';
import { forgetUser } from '@/foundation/forget-user';
import { forgetKeptValues } from '@/foundation/kept-values';
import { showAlert } from '@/platform/alert';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { useCatalog, type ModelEntry } from './catalog';
import { AUTO_KEY, chooseLevel, chooseModel, resolveChoice, sendChoice } from './model-choice';
import { modelMode, modelModeApi, useChooseMode } from './model-mode';
import { readSubscriptions, setSubscriptionShown, toGroups } from './subscriptions';
import { useModelChoice } from './use-model-choice';

// The mock takes the place of the whole module, so a name left out here would be missing for
// whatever imports it.
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  client = service.reactClient();
});
// The hooks are unmounted first, so none of them is still following the service or the stored
// values while these are reset and closed.
afterEach(async () => {
  cleanup();
  chooseModel(AUTO_KEY);
  modelMode.set('auto');
  forgetKeptValues();
  await service.close();
});

/**
 * Reads the client at the time of the call, so a test can assign another account's client and open
 * again.
 */
const open = () =>
  renderHook(() => ({ choice: useModelChoice(), chooseMode: useChooseMode() }), { wrapper: withBackend(client) })
    .result;

it('sends go to the model that the person chose, at a level that it has', async () => {
  // Before any screen has noted a choice, sends are routed by the service.
  expect(sendChoice()).toEqual({ routed: true, model: 'Auto', search: true, thinking: false });
  const screen = open();
  await act(() => screen.current.chooseMode('custom'));
  await waitFor(() => expect(screen.current.choice.groups).toHaveLength(1));
  expect(screen.current.choice).toMatchObject({ custom: true, auto: true });

  act(() => {
    chooseModel('sub:heron:wade-3');
    chooseLevel('max');
  });
  // The wanted "max" isn't among this model's levels, so the nearest one, "high", is both shown
  // and sent as the effort.
  expect(screen.current.choice).toMatchObject({ auto: false, known: true, model: { name: 'Wade 3' }, level: 'high' });
  expect(sendChoice()).toEqual({ model: 'sub:heron:wade-3', search: false, thinking: true, effort: 'high' });

  const painter = screen.current.choice.catalog.find(({ image }) => image)!;
  act(() => chooseModel(painter.key));
  // A model that paints gets no effort, whatever level is stored.
  expect(sendChoice()).toEqual({ model: painter.key, search: false, thinking: false });

  act(() => setSubscriptionShown('heron', false));
  expect(screen.current.choice.groups).toEqual([]);
  act(() => setSubscriptionShown('heron', true));
  expect(screen.current.choice.groups).toHaveLength(1);
});

it('says why there are no models to choose from', async () => {
  service.backend.switches.setLacks(['models.listEnabled']);
  const catalog = renderHook(() => useCatalog(), { wrapper: withBackend(client) }).result;
  // The first render comes before the service has answered, so there is no problem to tell yet.
  expect(catalog.current).toEqual({ models: [], loaded: false, problem: null });
  await waitFor(() => expect(catalog.current.problem).toContain('try again'));
});

it('follows the account of the next person, whatever was still being saved for the last one', async () => {
  const screen = open();
  await waitFor(() => expect(heldAnswer(client, modelModeApi.get, {})).toBe('auto'));
  // The delay keeps the save under way while the user is forgotten; it is awaited only after that.
  service.backend.switches.setDelay(100);
  const saved = act(() => screen.current.chooseMode('custom'));
  forgetUser();
  await saved;
  cleanup();
  client = service.reactClient('ben');
  await client.mutation(modelModeApi.set, { mode: 'custom' });
  open();
  await waitFor(() => expect(modelMode.get()).toBe('custom'));
});

it('keeps a mode that the account could not be told, until the account gets another', async () => {
  const ofAccount = () => heldAnswer(client, modelModeApi.get, {});
  const screen = open();
  await waitFor(() => expect(ofAccount()).toBe('auto'));
  service.backend.switches.setTrap({ kind: 'fail', call: 'modelMode.set', words: 'Out of order' });
  await act(() => screen.current.chooseMode('custom'));
  expect(vi.mocked(showAlert).mock.calls[0]?.[0]).toBe("Couldn't save that to your account");
  // Without anybody who follows it, the account's answer has to load again.
  cleanup();
  // Once the held answer is gone, the "auto" awaited below must have been loaded afresh.
  await waitFor(() => expect(ofAccount()).toBeUndefined());
  open();
  await waitFor(() => expect(ofAccount()).toBe('auto'));
  // The account still says "auto", as it did before the failed save, and that alone must not undo
  // the choice on the phone.
  expect(modelMode.get()).toBe('custom');

  const otherPhone = service.reactClient('ana');
  // The account already holds "auto", so it has to move to "custom" and back before there is a
  // change to follow. Waiting for each mode keeps the two changes from being seen as one.
  for (const mode of ['custom', 'auto'] as const) {
    await otherPhone.mutation(modelModeApi.set, { mode });
    await waitFor(() => expect(ofAccount()).toBe(mode));
  }
  await waitFor(() => expect(modelMode.get()).toBe('auto'));
});

const model = (key: string, fields: Partial<ModelEntry> = {}): ModelEntry => ({
  key,
  name: key,
  provider: 'Kiln',
  vision: false,
  files: false,
  thinkingLevels: ['low', 'high'],
  ...fields,
});

const HERE = { catalog: [model('k/a')], groups: [], catalogLoaded: true, subscriptionsLoaded: true, level: 'medium' };

// The listed model offers "low" and "high", both one rank from "medium", so the first wins. A
// missing catalog key means Auto only once the catalog has loaded; until then it stands as an
// unknown model named by its key. A model id may itself hold a colon, as "m:1" does, while "sub:h"
// has no model part and falls back to Auto.
it.each([
  ['a listed model', { key: 'k/a' }, { auto: false, known: true, level: 'low' }],
  ['one that is gone', { key: 'k/gone' }, { auto: true, known: true }],
  ['one not loaded yet', { key: 'k/b', catalogLoaded: false }, { auto: false, known: false, model: { name: 'k/b' } }],
  [
    'a subscription not listed',
    { key: 'sub:h:m:1' },
    { auto: false, known: true, level: 'medium', model: { name: 'm:1' } },
  ],
  ['one not loaded yet', { key: 'sub:h:m', subscriptionsLoaded: false }, { auto: false, known: false }],
  ['a broken key', { key: 'sub:h' }, { auto: true }],
])('resolves the choice of %s', (_, sources, expected) => {
  expect(resolveChoice({ ...HERE, ...sources })).toMatchObject(expected);
});

it('offers the models of subscriptions that can be used', () => {
  const subscription = {
    provider: 'heron',
    name: 'Heron Plus',
    tool: 'Heron Code',
    maker: 'Kiln',
    state: 'ready',
    hint: 'kept whole',
    models: [{ id: 'w', name: 'Wade', images: true, efforts: ['low', 'max'] }, { id: 'v', name: 'Vera' }, null],
  };
  // Entries that can't be read are dropped, but a good one is kept whole, even with the null among
  // its models.
  const { list } = readSubscriptions({ offered: true, list: [subscription, { provider: 'x' }, null] });
  expect(list).toEqual([subscription]);
  const others = [
    { ...subscription, provider: 'hidden' },
    { ...subscription, provider: 'out', state: 'signed-out' },
    { ...subscription, provider: 'none', models: [] },
  ];
  // The hidden, the signed-out and the empty subscription give no group. The icon comes from the
  // catalog model whose provider is the subscription's maker, "Kiln". Of Wade's efforts only "low"
  // is kept, and Vera, who names none, gets "none".
  const groups = toGroups([...list, ...others], new Set(['hidden']), [model('k/a', { iconSvg: '<svg/>' })]);
  expect(
    groups.map(({ id, models }) => [id, models.map((each) => [each.key, each.iconSvg, each.thinkingLevels])]),
  ).toEqual([
    [
      'heron',
      [
        ['sub:heron:w', '<svg/>', ['low']],
        ['sub:heron:v', '<svg/>', ['none']],
      ],
    ],
  ]);
});
