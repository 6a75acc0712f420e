import { useEffect, useState } from 'react';

import { createStore, useStorePart } from '@/foundation/store';

import { noteMove } from './place';

/**
 * The way to something that one host in the app shows, such as the picture viewer. A screen over the home screen that
 * leads there has a host of its own: a phone opens nothing over a screen that lies below another.
 */
interface Door<R> {
  /** False when no host stands. */
  open(request: R): boolean;
  /** Whether a host stands. Without one, what leads here isn't pressable. */
  useStands(): boolean;
  /**
   * Makes the calling component a host, as long as it is mounted. The last one to come is to show what is asked for:
   * whether that is the calling one.
   */
  useHost(): boolean;
}

/** `take` gets each request for which a host stands. */
export function createDoor<R>(take: (request: R) => void): Door<R> {
  const hosts = createStore<readonly object[]>([]);
  return {
    open(request) {
      const stands = hosts.get().length > 0;
      if (!stands) return false;
      noteMove();
      take(request);
      return true;
    },
    useStands: () => useStorePart(hosts, (now) => now.length > 0),
    useHost() {
      const [host] = useState(() => ({}));
      useEffect(() => {
        hosts.set((now) => [...now, host]);
        return () => hosts.set((now) => now.filter((other) => other !== host));
      }, [host]);
      return useStorePart(hosts, (now) => now.at(-1) === host);
    },
  };
}
