import { useState } from 'react';
import { Keyboard } from 'react-native';

import { useTask } from '@/foundation/use-task';

/** Sends the answers of a form, once at a time. A failed send leaves the form as it was. */
export function useSendAnswers() {
  const { busy, run } = useTask();
  const [failed, setFailed] = useState(false);

  const send = (work: () => Promise<boolean>) =>
    run(async () => {
      setFailed(false);
      Keyboard.dismiss();
      setFailed(!(await work().catch(() => false)));
    });

  return { busy, failed, send };
}
