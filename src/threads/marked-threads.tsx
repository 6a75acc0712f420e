import { useMemo, type ReactNode } from 'react';

import { CodeWaiting, useCodeWaiting } from '@/thread-data/thread-marks';
import { UnsentThreads, useUnsentThreads } from '@/thread-data/waiting-chats';

/** Around a list: tells its rows whose code sessions wait for the person, and where words have not been sent. */
export function MarkedThreads({ children }: { children: ReactNode }) {
  const unsent = useUnsentThreads();
  const unsentIds = useMemo(() => new Set(unsent), [unsent]);
  return (
    <CodeWaiting value={useCodeWaiting()}>
      <UnsentThreads value={unsentIds}>{children}</UnsentThreads>
    </CodeWaiting>
  );
}
