import { useState } from 'react';

import type { Outcome } from '@/foundation/backend/outcome';
import { fail } from '@/foundation/haptics';
import { useTask } from '@/foundation/use-task';
import { useNativeText } from '@/kit/rows/native-text';

/** A field whose text is sent when the person says so. `emptyWords` is what they hear when there is none. */
export function useEntry(send: (text: string) => Promise<Outcome>, emptyWords: string) {
  const text = useNativeText();
  const { busy, run, isShown } = useTask();
  const [error, setError] = useState<string | null>(null);

  const submit = () =>
    void run(async () => {
      const entered = text.value.trim();
      setError(null);
      const outcome: Outcome = entered ? await send(entered) : { ok: false, message: emptyWords };
      if (outcome.ok || !isShown.current) return;
      fail();
      setError(outcome.message);
    });
  const type = (typed: string) => {
    text.typed(typed);
    setError(null);
  };
  return { state: text.state, busy, error, submit, type };
}
