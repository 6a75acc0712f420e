import { afterEach, expect, it } from 'vitest';

import { noteChoice, ROUTED } from '@/models/model-choice';

import { computerForNewChat, pickDraftComputer } from './draft-computer';

afterEach(() => {
  pickDraftComputer(null);
  noteChoice(ROUTED);
});

const DESK = { id: 'desk', name: 'Desk', platform: 'macos', online: true };
const clientWith = (devices: unknown) =>
  ({ watchQuery: () => ({ localQueryResult: () => devices }) }) as unknown as Parameters<typeof computerForNewChat>[0];

it('sends a new chat only to a computer that the composer shows', () => {
  const painting = { ...ROUTED, custom: true, auto: false, model: { ...ROUTED.model, image: true as const } };
  const deviceFor = (devices: unknown, temporary = false) =>
    computerForNewChat(clientWith(devices), { temporary })?.deviceId;

  expect(deviceFor({ devices: [DESK] })).toBeUndefined();
  pickDraftComputer(DESK);
  // While the list loads, the choice holds.
  expect([deviceFor({ devices: [DESK] }), deviceFor(undefined)]).toEqual(['desk', 'desk']);
  expect([deviceFor({ devices: [] }), deviceFor({ devices: [DESK] }, true)]).toEqual([undefined, undefined]);
  noteChoice(painting);
  expect(deviceFor({ devices: [DESK] })).toBeUndefined();
});
