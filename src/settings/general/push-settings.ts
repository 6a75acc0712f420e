import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { run } from '@/foundation/backend/run';
import { createWish } from '@/foundation/backend/wishes';
import { useTask } from '@/foundation/use-task';
import { useSteadyCallback } from '@/platform/steady-callback';
import { appState } from '@/platform/app-state';
import { links } from '@/platform/links';
import { notifications } from '@/platform/notifications';
import { pushApi } from '@/push/push-api';
import { askForPush } from '@/push/push-token';

type Permission = 'unavailable' | 'undetermined' | 'granted' | 'denied';

interface PushSwitches {
  replies: boolean;
  asks: boolean;
  /** Null for accounts without code sessions. */
  code: boolean | null;
}

type Key = keyof PushSwitches;

const NOT_SAVED = "Couldn't save that";

export const wishSwitch = createWish<{ key: Key; value: boolean }, Record<string, unknown> | null>({
  name: 'notifications',
  failed: NOT_SAVED,
  send: (client, { key, value }) => client.mutation(pushApi.setSettings, { [key]: value }),
  about: ({ key }) => key,
  query: pushApi.settings,
  read: (settings, { key }) => settings?.[key],
  show: (settings, { key, value }) => settings && { ...settings, [key]: value },
});

/** Nothing when the phone doesn't say. */
async function readPermission(): Promise<Permission | undefined> {
  try {
    const found = await notifications()?.permission();
    return found && (found.status === 'granted' ? 'granted' : found.canAskAgain ? 'undetermined' : 'denied');
  } catch {
    return undefined;
  }
}

/** Whether this phone may notify, as the system says each time the person comes back. */
function usePermission() {
  const [permission, setPermission] = useState<Permission>(() => (notifications() ? 'undetermined' : 'unavailable'));
  const read = useSteadyCallback(async () => {
    const found = await readPermission();
    if (found) setPermission(found);
  });
  useEffect(() => {
    void read();
    return appState.subscribe((state) => {
      if (state === 'active') void read();
    });
  }, [read]);
  return { permission, read };
}

export function usePushSettings() {
  const client = useConvex();
  const { permission, read } = usePermission();
  const answer = useLiveQuery(pushApi.settings, {});
  const { busy: asking, run: runTask } = useTask();

  const stored = answer && !(answer instanceof Error) ? answer : null;
  const switches: PushSwitches | null = stored && {
    replies: stored.replies,
    asks: stored.asks,
    code: typeof stored.code === 'boolean' ? stored.code : null,
  };
  const flip = (key: Key, value: boolean) => run(NOT_SAVED, wishSwitch(client, { key, value }));

  const turnOn = () => (permission === 'denied' ? links.openAppSettings() : runTask(() => askForPush(client).then(read)));

  return { permission, switches, flip, turnOn, asking };
}
