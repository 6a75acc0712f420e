import type { ConvexReactClient } from 'convex/react';

import { atMost, SIGN_OUT_PATIENCE_MS } from '@/foundation/at-most';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

import { createActivityController, type ActivityController } from './activity-controller';
import { activityApi } from './activity-api';
import { forgetIconFiles } from './icon-folder';
import { phoneId } from './phone-id';
import { workingParts } from './working-activity';
import type { WorkingState } from './working-state';

type Client = Pick<ConvexReactClient, 'mutation'>;

let controller: ActivityController | null = null;

/** Counts the times that a person was signed out on this phone's side, but stayed. */
export const activityResumes = createStore(0);

/** Keeps the activity for the signed-in person until the returned function is called. */
export function startActivity(client: Client): () => void {
  const started = createActivityController(client);
  controller = started;
  return () => {
    started?.dispose();
    if (controller === started) controller = null;
  };
}

export const followWork = (state: WorkingState | null) => controller?.follow(state);

/** To be called before the person signs out: nothing of their work stays on this phone's lock screen. */
export async function forgetActivity(client: Client): Promise<void> {
  if (!workingParts()) return;
  await clearLockScreen();
  await atMost(
    SIGN_OUT_PATIENCE_MS,
    client.mutation(activityApi.unregister, { phone: phoneId() }).catch(() => undefined),
  );
}

// A session can also end by itself. Then nobody is left who could tell the backend.
forgetOnSignOut('activity on the lock screen', () => void clearLockScreen());

async function clearLockScreen(): Promise<void> {
  const parts = workingParts();
  if (!parts) return;
  // It would answer the unregistering by registering the phone again.
  controller?.dispose();
  controller = null;
  const ended = atMost(SIGN_OUT_PATIENCE_MS, endAll(parts.factory));
  forgetIconFiles(parts.kit.widgetsDirectory);
  await ended;
}

async function endAll(factory: NonNullable<ReturnType<typeof workingParts>>['factory']) {
  try {
    await Promise.allSettled(factory.getInstances().map((activity) => activity.end('immediate')));
  } catch {
    // The system ends what is left after some hours.
  }
}

/** The signing out has failed after all. */
export const resumeActivity = () => activityResumes.set((count) => count + 1);
