import type { ConvexReactClient } from 'convex/react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { compact } from '@/foundation/readers';
import { createStore } from '@/foundation/store';
import { nextChoice } from '@/models/model-choice';

import type { Computer } from './computer';
import { isStillLinked } from './is-linked';

/** The computer that the next new chat is to use. */
interface DraftComputer {
  deviceId: string;
  name: string;
  cloud?: true;
}

export const chosenForDraft = createStore<DraftComputer | null>(null);
forgetOnSignOut('the computer of the next chat', () => chosenForDraft.set(null));

export const draftComputer = chosenForDraft.get;

export const pickDraftComputer = (computer: Pick<Computer, 'id' | 'name' | 'cloud'> | null): void =>
  chosenForDraft.set(computer && compact({ deviceId: computer.id, name: computer.name, cloud: computer.cloud }));

/**
 * The computer that goes along with the first message of a new chat. None when the composer offers none, or when the
 * chosen one is no longer linked; while the list of computers loads, the choice holds.
 */
export function computerForNewChat(
  client: Pick<ConvexReactClient, 'watchQuery'>,
  { temporary }: { temporary: boolean },
): DraftComputer | null {
  const draft = draftComputer();
  if (!draft || temporary || nextChoice().model.image) return null;
  return isStillLinked(client, draft.deviceId) ? draft : null;
}
