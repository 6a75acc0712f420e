import { Redirect } from 'expo-router';
import { lazy, Suspense } from 'react';

/**
 * Release builds leave the gallery out unless asked for it. The condition stands here, as the bundler skips only imports
 * that it sees are never reached.
 */
const Gallery =
  __DEV__ || process.env.EXPO_PUBLIC_GALLERY === '1' ? lazy(() => import('@/gallery/gallery')) : undefined;

export default function GalleryRoute() {
  if (!Gallery) return <Redirect href="/" />;
  return (
    <Suspense>
      <Gallery />
    </Suspense>
  );
}
