import { useEffect, useRef, useState } from 'react';

import { useClosesWithLock } from '@/app-state/closing-with-lock';
import { callPictures } from '@/app-state/voice-call-pictures';
import type { ViewerRequest } from '@/media/picture-viewer';
import type { OpenCallPicture } from '@/media/painting/voice-picture';
import type { PullCard } from '@/message/pull-card';
import { keepOverlaysOnTop } from '@/platform/overlays-on-top';

/** The picture or the pull request that is open over a call. */
export function useCallViewer(isOn: boolean) {
  const [request, setRequest] = useState<ViewerRequest | null>(null);
  const [pull, setPull] = useState<PullCard | null>(null);
  const [isClosing, setIsClosing] = useState(false);

  const release = useRef<(() => void) | null>(null);
  const letGo = () => {
    release.current?.();
    release.current = null;
  };
  const isOnTop = isOn && request === null && pull === null;
  useEffect(() => {
    if (!isOnTop) return;
    release.current = keepOverlaysOnTop();
    return () => {
      release.current?.();
      release.current = null;
    };
  }, [isOnTop]);

  const open: OpenCallPicture = (key, origin) => {
    const ready = callPictures().filter((picture) => picture.state === 'ready');
    const index = ready.findIndex((picture) => picture.key === key);
    if (index < 0) return;
    letGo();
    setIsClosing(false);
    setRequest({
      images: ready.map(({ url, prompt, width, height }) => ({ url, caption: prompt, width, height })),
      index,
      origin,
    });
  };
  const close = () => {
    setRequest(null);
    setIsClosing(false);
  };
  useClosesWithLock(close);
  return {
    request,
    pull,
    /** The stage comes back while the picture still flies into its place. */
    aside: pull !== null || (request !== null && !isClosing),
    open,
    openPull(next: PullCard) {
      letGo();
      setPull(next);
    },
    closePull: () => setPull(null),
    startClosing: () => setIsClosing(true),
    close,
  };
}
