import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { useSteadyCallback } from '@/platform/steady-callback';

import { fetchPeek } from './fetch-peek';
import { createPeekCache, hasPeek, type Peek, type PeekItem } from './peek';

const known = createPeekCache(300);
/** What is on its way, so that an item in two lists is fetched once. */
const awaited = new Map<string, Promise<Peek | null>>();

forgetOnSignOut('peeks', () => {
  known.clear();
  awaited.clear();
});

/** One that can't be had counts as none, and is not tried again while that is remembered. */
function request(key: string, version: number, start: () => Promise<Peek | null>): Promise<Peek | null> {
  const name = `${key}@${version}`;
  const running = awaited.get(name);
  if (running) return running;
  const started = start()
    .catch(() => null)
    .then((peek) => {
      // Of a person who has left meanwhile, nothing is kept.
      if (awaited.get(name) === started) {
        awaited.delete(name);
        known.set(key, version, peek);
      }
      return peek;
    });
  awaited.set(name, started);
  return started;
}

/** Whether an item's peek need not be fetched any more. */
export const knowsPeek = ({ kind, id, updatedAt }: PeekItem) => known.get(`${kind}:${id}`, updatedAt) !== undefined;

/** An item's peek, fetched once it is `wanted`. Null while there is none to show. */
export function usePeek(item: PeekItem, wanted: boolean): Peek | null {
  const client = useConvex();
  const isActive = wanted && hasPeek(item);
  const key = `${item.kind}:${item.id}`;
  const version = item.updatedAt;
  const [arrived, setArrived] = useState<{ key: string; version: number; peek: Peek | null } | null>(null);

  const start = useSteadyCallback(() => fetchPeek(client, item));
  useEffect(() => {
    if (!isActive || known.get(key, version)) return;
    let isWanted = true;
    void request(key, version, start).then((peek) => {
      if (isWanted) setArrived({ key, version, peek });
    });
    return () => {
      isWanted = false;
    };
  }, [client, isActive, key, start, version]);

  if (!isActive) return null;
  const isCurrent = arrived?.key === key && arrived.version === version;
  return known.get(key, version)?.peek ?? (isCurrent ? arrived.peek : null);
}
