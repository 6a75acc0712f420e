import { Redirect } from 'expo-router';
import { lazy, Suspense } from 'react';

import { hasGallery } from '@/foundation/build-settings';

const Gallery = hasGallery ? lazy(() => import('@/gallery/gallery')) : undefined;

export default function GalleryRoute() {
  if (!Gallery) return <Redirect href="/" />;
  return (
    <Suspense>
      <Gallery />
    </Suspense>
  );
}
