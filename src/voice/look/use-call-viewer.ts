import { useEffect, useRef, useState } from 'react';

import { callPictures } from '@/app-state/voice-call-pictures';
import type { ViewerRequest } from '@/media/picture-viewer';
import type { OpenCallPicture } from '@/media/painting/voice-picture';
import type { PullCard } from '@/message/pull-card';
import { keepOverlaysOnTop } from '@/platform/korvu-voice';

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
    close() {
      setRequest(null);
      setIsClosing(false);
    },
  };
}
