import { useState } from 'react';

import { useReducedMotion } from '@/foundation/reduced-motion';

import { paintGlowAvailable } from './load-glow';

/** Follows a picture from its painting to its reveal. It has no address as long as it is being painted. */
export function usePainting(address: string | undefined) {
  const isReduced = useReducedMotion();
  const isWaiting = address === undefined;
  const [wasPainted] = useState(isWaiting);
  const [glows] = useState(() => wasPainted && paintGlowAvailable());
  const [lost, setLost] = useState<string>();
  const hasFailed = !isWaiting && lost === address;
  const [measured, setMeasured] = useState<{ address: string; ratio: number } | null>(null);
  const isRevealing = measured !== null && measured.address === address;

  // Once revealed it stays so, also when another address takes the place of the first.
  const [isRevealed, setIsRevealed] = useState(false);
  if (!glows && isRevealing && !isRevealed) setIsRevealed(true);

  return {
    isWaiting,
    /** It has begun without a picture. */
    wasPainted,
    hasFailed,
    /** Width by height, once the picture has shown what it is. */
    ratio: measured?.ratio,
    /** Whether the cover lies over it. */
    isCovered: !hasFailed && (isWaiting || (wasPainted && !isRevealed)),
    cover: {
      revealSrc: glows && isRevealing ? address : undefined,
      onRevealEnd: () => setIsRevealed(true),
    },
    focus: {
      focuses: wasPainted && !isRevealed && !isReduced && !glows,
      revealing: isRevealing,
      onReady(width: number, height: number) {
        if (address !== undefined && width > 0 && height > 0) setMeasured({ address, ratio: width / height });
      },
      onError: () => setLost(address),
    },
  };
}
