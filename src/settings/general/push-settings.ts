import { useConvex } from 'convex/react';
import { useEffect, useRef, useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { tellFailure } from '@/foundation/tell-failure';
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

interface Override {
  value: boolean;
  /** Which flip it belongs to: the answer to an earlier one says nothing of it. */
  flip: number;
}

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
  const [overrides, setOverrides] = useState<Partial<Record<Key, Override>>>({});
  const [asking, setAsking] = useState(false);
  const flips = useRef(0);

  const stored = answer && !(answer instanceof Error) ? answer : null;
  const switches: PushSwitches | null = stored && {
    replies: overrides.replies?.value ?? stored.replies,
    asks: overrides.asks?.value ?? stored.asks,
    code: overrides.code?.value ?? (typeof stored.code === 'boolean' ? stored.code : null),
  };

  const flip = async (key: Key, value: boolean) => {
    const own = (flips.current += 1);
    setOverrides((current) => ({ ...current, [key]: { value, flip: own } }));
    try {
      await client.mutation(pushApi.setSettings, { [key]: value });
    } catch (error) {
      tellFailure("Couldn't save that", error);
    }
    setOverrides((current) => (current[key]?.flip === own ? { ...current, [key]: undefined } : current));
  };

  const turnOn = async () => {
    if (permission === 'denied') return void links.openAppSettings();
    setAsking(true);
    await askForPush(client);
    await read();
    setAsking(false);
  };

  return { permission, switches, flip, turnOn, asking };
}
