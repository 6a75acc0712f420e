/*
 * Connects the current boost to the sheet that shows it, and leaves the screen when there is none
 * or it has ended. Marking the boost as seen, closing the screen and drawing it all follow from
 * the same id and phase.
 */
import { useEffect, useRef, useState } from 'react';

import { boostTimeLeft, formatBoost, seenBoostPref } from '../boost';
import { leaveSheet } from '../leave-sheet';
import { useBoost } from '../use-boost';
import { boostRemainingShare, boostTitle, boostUntilLine } from './boost-lines';
import { BoostSheet } from './boost-sheet';
import { useOnceShown } from './once-shown';

/** How long the sheet waits for a boost to be known. */
const WAIT_MS = 1500;

/** The screen that tells of a boost. It closes by itself when that is over. */
export function BoostRoute() {
  const { boost, phase, msLeft } = useBoost();
  // Kept from the first render, so the line can't switch from a date to a weekday while the sheet
  // is open.
  const [openedAt] = useState(Date.now);
  const hasShown = useRef(false);
  const id = boost?.id;
  const isGone = !boost || phase === 'ended';

  useOnceShown(id, () => {
    if (id !== undefined) seenBoostPref.set(id);
  });

  useEffect(() => {
    // Once a boost has been known, its end closes the screen at once. Before that, a missing one
    // gets WAIT_MS to arrive, and its arrival cancels the timer through the cleanup.
    if (id !== undefined) hasShown.current = true;
    if (!isGone) return;
    const timer = setTimeout(leaveSheet, hasShown.current ? 0 : WAIT_MS);
    return () => clearTimeout(timer);
  }, [id, isGone]);

  if (!boost) return null;
  const isLive = phase === 'live';
  return (
    <BoostSheet
      figure={formatBoost(boost.boost)}
      title={boostTitle(boost)}
      subtext={boost.subtext?.trim() || null}
      until={isLive ? boostUntilLine(boost.endsAt, openedAt) : null}
      timeLeft={isLive ? boostTimeLeft(msLeft) : null}
      remaining={isLive ? boostRemainingShare(boost, msLeft) : null}
      onDone={leaveSheet}
    />
  );
}
