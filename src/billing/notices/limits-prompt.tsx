/*
 * Draws nothing and only decides which screen to open over the home screen. A screen left behind
 * by a sheet goes first, then a reset notice, then a boost. All of them wait until the person is
 * at home with no update or call in the way.
 */
import { usePathname, useRouter } from 'expo-router';
import { useEffect } from 'react';

import { useUpdateState } from '@/app-state/app-update';
import { useOpenWhenFree } from '@/app-state/open-when-free';
import { useCallCovers } from '@/app-state/voice-call';
import { useStore } from '@/foundation/store';

import { boostReaches, seenBoostPref } from '../boost';
import { useReadyBilling } from '../use-billing';
import { useBoost } from '../use-boost';
import { AFTER_SHEET_MS, afterSheet } from './after-sheet';
import { useResetNotice } from './reset-notice';

const PROMPT_AFTER_MS = 1800;

/** Opens what there is to know about limits, each thing once, when the person is on the home screen. */
export function LimitsPrompt() {
  const router = useRouter();
  const isHome = usePathname() === '/';
  const isUpdating = useUpdateState().phase !== 'none';
  const isInCall = useCallCovers();
  const isFree = isHome && !isUpdating && !isInCall;
  const next = useStore(afterSheet);
  const hasNotice = useResetNotice() !== null;
  const isBoostDue = useBoostDue();
  const due = hasNotice ? 'reset-notice' : isBoostDue ? 'boost' : null;

  useEffect(() => {
    if (!isFree || !next) return;
    const timer = setTimeout(() => {
      // Emptied before the push, so coming home again doesn't reopen it. If the person leaves
      // earlier, the cleanup stops the timer and the stored screen waits for their return.
      afterSheet.set(null);
      router.push(next);
    }, AFTER_SHEET_MS);
    return () => clearTimeout(timer);
  }, [isFree, next, router]);

  // A stored screen holds back the others, so the two timers don't compete.
  useOpenWhenFree(isFree && !next ? due : null, PROMPT_AFTER_MS);
  return null;
}

function useBoostDue(): boolean {
  const { boost, phase } = useBoost({ countdown: false });
  const billing = useReadyBilling();
  const seen = useStore(seenBoostPref);
  // Unknown billing means not due yet, since the plan decides whether the boost reaches the
  // person.
  return boost !== null && phase === 'live' && billing !== null && boostReaches(boost, billing.isPaid) && boost.id !== seen;
}
