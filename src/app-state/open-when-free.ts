import { useEffect } from 'react';

import { isPersonBusy } from '@/platform/person-busy';

import { isRecording } from './audio-modes';
import { openScreen, type ScreenName } from './screens';
import { useCallCovers } from './voice-call';

/** Nobody is interrupted while they type, speak or look at something. */
const AFTER_BUSY_MS = 4000;

/** Opens a screen that nobody has asked for, once it has been due for so long. The wait begins anew on another page and after a call that has filled the screen. */
export function useOpenWhenFree(due: ScreenName | null, afterMs: number, page = '/'): void {
  const isInCall = useCallCovers();
  useEffect(() => {
    if (!due || isInCall) return;
    const open = () => {
      if (isPersonBusy() || isRecording()) timer = setTimeout(open, AFTER_BUSY_MS);
      else openScreen(due);
    };
    let timer = setTimeout(open, afterMs);
    return () => clearTimeout(timer);
  }, [due, isInCall, afterMs, page]);
}
