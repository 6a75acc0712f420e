import type { ConvexReactClient } from 'convex/react';

import { appLink, iosAppId } from '@/foundation/app-identity';
import { appState } from '@/platform/app-state';

import { startIconFiles } from './icon-files';
import { phoneId } from './phone-id';
import { createRegistration } from './registration';
import { workingParts, type WorkingActivity } from './working-activity';
import { hasWork, iconWants, type WorkingProps, type WorkingState } from './working-state';

/** The system greys an activity out that nobody has changed for so long. */
const STALE_AFTER_MS = 20 * 60_000;

const staleDate = () => new Date(Date.now() + STALE_AFTER_MS);

export interface ActivityController {
  /** Shows this state from now on. Null while it is not known. */
  follow(state: WorkingState | null): void;
  /** Stops following. The activity stays as it is. */
  dispose(): void;
}

/** Logs what the phone couldn't do; the activity is never worth more than that. */
async function attempt(failure: string, work: () => unknown): Promise<void> {
  try {
    await work();
  } catch (error) {
    console.warn(failure, error);
  }
}

/** Holds the one activity about the person's code sessions. Null where the phone has none. */
export function createActivityController(client: Pick<ConvexReactClient, 'mutation'>): ActivityController | null {
  const parts = workingParts();
  if (!parts || !iosAppId) return null;
  const { kit, factory } = parts;
  const app = iosAppId;

  let held: WorkingActivity | null = null;
  let token: string | null = null;
  let stopListening: (() => void) | undefined;
  let startToken: string | undefined;
  /** The properties that the activity shows. */
  let shown: string | null = null;
  let state: WorkingState | null = null;
  let isOpen = appState.get() === 'active';
  let isOver = false;

  const icons = startIconFiles(kit.widgetsDirectory, client, showAgain);

  const registration = createRegistration(client, () => ({
    phone: phoneId(),
    app,
    ...(startToken !== undefined && { startToken }),
    activity: held && token ? { id: held.getId(), token } : null,
    open: isOpen,
    ...(icons && { icons: icons.folder }),
  }));

  function hold(activity: WorkingActivity | null) {
    stopListening?.();
    stopListening = undefined;
    held = activity;
    token = null;
    shown = null;
    if (activity) {
      const take = (next: string | null) => {
        if (!next || activity !== held || isOver) return;
        token = next;
        registration.schedule();
      };
      const subscription = activity.addPushTokenListener(({ pushToken }) => take(pushToken));
      stopListening = () => subscription.remove();
      void attempt('The Live Activity’s token couldn’t be read.', async () => take(await activity.getPushToken()));
    }
    registration.schedule();
  }

  /** Takes over what an earlier run of the app or the backend has started, and keeps only one. */
  function adopt() {
    void attempt('The Live Activities showing couldn’t be read.', () => {
      const showing = factory.getInstances();
      const kept = showing.find((activity) => activity.getId() === held?.getId()) ?? showing[0] ?? null;
      for (const other of showing)
        if (other !== kept) void attempt('A second Live Activity couldn’t be ended.', () => other.end('immediate'));
      if (kept?.getId() !== held?.getId()) hold(kept);
    });
  }

  function follow(next: WorkingState | null) {
    state = next;
    if (isOver || !next) return;
    const props = next.isShown ? next.props : null;
    if (props) show(props);
    else if (held) {
      const over = held;
      hold(null);
      void attempt('The Live Activity couldn’t be ended.', () => over.end('immediate'));
    }
  }

  function show(props: WorkingProps) {
    icons?.want(iconWants(props));
    const all = icons ? { ...props, icons: icons.folder } : props;
    const text = JSON.stringify(all);
    if (held) {
      const activity = held;
      if (text === shown) return;
      shown = text;
      void attempt('The Live Activity couldn’t be changed.', () => activity.update(all, staleDate()));
    } else if (isOpen && hasWork(props)) {
      void attempt('The Live Activity didn’t start.', () => {
        hold(factory.start(all, appLink, staleDate()));
        shown = text;
      });
    }
  }

  /** The properties are the same, but a picture that they name is there now. */
  function showAgain() {
    if (isOver || !held) return;
    shown = null;
    follow(state);
  }

  const startTokens = kit.addPushToStartTokenListener(({ activityPushToStartToken }) => {
    if (activityPushToStartToken === startToken) return;
    startToken = activityPushToStartToken;
    registration.schedule();
  });

  const stopFollowingApp = appState.subscribe((now) => {
    if (isOpen === (now === 'active')) return;
    isOpen = !isOpen;
    if (isOpen) {
      registration.repeat();
      adopt();
      follow(state);
    }
    registration.schedule();
  });

  adopt();
  registration.schedule();

  return {
    follow,
    dispose() {
      isOver = true;
      registration.stop();
      startTokens.remove();
      stopFollowingApp();
      stopListening?.();
      icons?.stop();
    },
  };
}
