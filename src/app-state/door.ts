import { useEffect, useRef } from 'react';

import { createStore, useStore } from '@/foundation/store';

/** The way to something that one host in the app shows, such as the picture viewer. */
export interface Door<R> {
  /** False when no host stands. */
  open(request: R): boolean;
  /** Whether a host stands. Without one, what leads here isn't pressable. */
  useStands(): boolean;
  /** Makes the calling component the host, as long as it is mounted. The last one to come is asked first. */
  useHost(take: (request: R) => void): void;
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
      const latest = useRef(take);
      useEffect(() => {
        latest.current = take;
      }, [take]);
      useEffect(() => {
        const host = { take: (request: R) => latest.current(request) };
        hosts.set((now) => [...now, host]);
        return () => hosts.set((now) => now.filter((other) => other !== host));
      }, []);
    },
  };
}
