import { useEffect, useState } from 'react';

import { createStore, useStore, useStorePart } from '@/foundation/store';

/**
 * The way to something that one host in the app shows, such as the picture viewer. A screen over the home screen that
 * leads there has a host of its own: a phone opens nothing over a screen that lies below another.
 */
export interface Door<R> {
  /** False when no host stands. */
  open(request: R): boolean;
  /** Whether a host stands. Without one, what leads here isn't pressable. */
  useStands(): boolean;
  /**
   * Makes the calling component a host, as long as it is mounted. The last one to come is asked: whether that is the
   * calling one.
   */
  useHost(take: (request: R) => void): boolean;
}

export function createDoor<R>(): Door<R> {
  const hosts = createStore<readonly { take: (request: R) => void }[]>([]);
  return {
    open(request) {
      const host = hosts.get().at(-1);
      host?.take(request);
      return host !== undefined;
    },
    useStands: () => useStore(hosts).length > 0,
    useHost(take) {
      const [host] = useState(() => ({ take }));
      useEffect(() => {
        hosts.set((now) => [...now, host]);
        return () => hosts.set((now) => now.filter((other) => other !== host));
      }, [host]);
      return useStorePart(hosts, (now) => now.at(-1) === host);
    },
  };
}
