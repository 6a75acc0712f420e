import { useState } from 'react';

import { useStore } from '@/foundation/store';

import { closeImages, imageViewer, useDrawsPictures } from '../picture-viewer';
import { ImageViewer } from './image-viewer';

/** Draws the app's picture viewer, a fresh one for each request. Mounted once. */
export function ImageViewerHost() {
  useDrawsPictures();
  const request = useStore(imageViewer);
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
