import { useEffect, useState } from 'react';

import { useStore } from '@/foundation/store';

import { closeImages, imageViewer, useDrawsPictures } from '../picture-viewer';
import { ImageViewer } from './image-viewer';

/**
 * Draws the app's picture viewer, a fresh one for each request. The home screen mounts one, and so does each screen or
 * sheet over it in which words are drawn, as these can hold pictures.
 */
export function ImageViewerHost() {
  // Else the pictures would turn up again on the screen below.
  useEffect(() => closeImages, []);
  const isAsked = useDrawsPictures();
  const wanted = useStore(imageViewer);
  const request = isAsked ? wanted : null;
  const [shown, setShown] = useState({ request, key: 0 });
  if (shown.request !== request) setShown({ request, key: shown.key + 1 });
  if (!request) return null;
  return (
    <ImageViewer
      key={shown.key}
      request={request}
      onClosed={() => {
        if (imageViewer.get() === request) closeImages();
      }}
    />
  );
}
