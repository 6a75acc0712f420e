/*
 * Saves the picture at one address and reports the progress as a phase of idle, saving or saved. A
 * call to `save` passes the busy guard in a ref, awaits `saveImage`, then shows "saved" for 1.8
 * seconds or hands the other outcomes to `tell`. The held state names the address it belongs to,
 * so a view that has moved on to another picture reads idle.
 */
import { useEffect, useRef, useState } from 'react';

import { TRY_AGAIN } from '@/foundation/backend/errors';
import { fail, succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { showAlert } from '@/platform/alert';
import { links } from '@/platform/links';

import { saveImage, type SaveResult } from './save-image';

/** How long a save is told of, in milliseconds. */
const TOLD_MS = 1800;

const FAILED = "Couldn't save the image";

function tell(result: Exclude<SaveResult, 'saved'>) {
  if (result === 'unsupported') tellFailure(FAILED, "This kind of image can't be saved to Photos.");
  else if (result !== 'refused') tellFailure(FAILED, TRY_AGAIN);
  else {
    fail();
    showAlert('Photos access is off', 'Turn on photos access for Korvu in Settings to save images.', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Open Settings', onPress: () => void links.openAppSettings() },
    ]);
  }
}

/** For a view that shows one picture at a time. Another picture's save goes on, but is not told of here. */
export function useSaveImage(url: string) {
  const [held, setHeld] = useState<{ url: string; phase: 'saving' | 'saved' } | null>(null);
  // A ref, because a second press before the next render must already see `isBusy`.
  const run = useRef({ isBusy: false, isGone: false, timer: undefined as ReturnType<typeof setTimeout> | undefined });

  useEffect(() => {
    const now = run.current;
    // React's strict mode runs the effect, its cleanup and the effect again on the same ref.
    // Without this reset `isGone` would stay true and no result would be told.
    now.isGone = false;
    return () => {
      now.isGone = true;
      clearTimeout(now.timer);
    };
  }, []);

  const save = async () => {
    const now = run.current;
    if (now.isBusy) return;
    now.isBusy = true;
    // The timer of an earlier save would otherwise wipe the new "saving" phase.
    clearTimeout(now.timer);
    setHeld({ url, phase: 'saving' });
    const result = await saveImage(url);
    now.isBusy = false;
    if (now.isGone) return;
    if (result === 'saved') {
      succeed();
      setHeld({ url, phase: 'saved' });
      now.timer = setTimeout(() => setHeld(null), TOLD_MS);
    } else {
      setHeld(null);
      tell(result);
    }
  };

  return { phase: held?.url === url ? held.phase : ('idle' as const), save: () => void save() };
}
