import type { ImageLoadEventData } from 'expo-image';
import { useEffect, useState } from 'react';

import type { Size } from '@/message/measured-sizes';

import { rememberedPicture, rememberPicture } from './remembered-pictures';

/** How long a picture dissolves in. */
export const ARRIVAL_MS = 500;

interface PictureLoad {
  uri: string;
  /** An arriving picture has loaded and dissolves in. */
  stage: 'waiting' | 'arriving' | 'there' | 'failed';
  /** The natural size, once it has loaded in this run. */
  size?: Size;
  /** The loaded picture turned out to be animated. */
  isAnimated: boolean;
}

function begin(uri: string): PictureLoad {
  const size = rememberedPicture(uri);
  return { uri, size, stage: size ? 'there' : 'waiting', isAnimated: false };
}

/** Follows the loading of a picture, from the start again whenever its address changes. */
export function usePictureLoad(uri: string, dissolves: boolean) {
  const [current, setLoad] = useState(() => begin(uri));
  const load = current.uri === uri ? current : begin(uri);
  if (load !== current) setLoad(load);

  const { stage } = load;
  useEffect(() => {
    if (stage !== 'arriving') return;
    const timer = setTimeout(() => setLoad((now) => ({ ...now, stage: 'there' })), ARRIVAL_MS);
    return () => clearTimeout(timer);
  }, [stage, uri]);

  const loaded = ({ source, cacheType }: ImageLoadEventData) => {
    const { width, height, isAnimated = false } = source;
    rememberPicture(uri, width, height);
    const arrival = dissolves && cacheType !== 'memory' ? 'arriving' : 'there';
    setLoad((now) => ({
      uri,
      stage: now.stage === 'waiting' ? arrival : now.stage,
      size: width > 0 && height > 0 ? { width, height } : now.size,
      isAnimated: now.isAnimated || isAnimated,
    }));
  };
  const failed = () => setLoad((now) => ({ ...now, stage: 'failed' }));

  return { ...load, loaded, failed };
}
