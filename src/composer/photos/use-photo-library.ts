import { useEffect, useState } from 'react';

import { useStore } from '@/foundation/store';
import { photoLibrary } from '@/platform/photo-library';

import { createLibraryReader } from './library-reader';

/** The phone's photos, read anew each time they are shown. */
export function usePhotoLibrary() {
  const [reader] = useState(() => createLibraryReader(photoLibrary));
  useEffect(() => reader.start(), [reader]);
  return { ...useStore(reader.view), more: reader.more };
}
