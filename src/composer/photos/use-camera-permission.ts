/*
 * Finds out whether the camera may be used, and asks the person if the answer is still open. The
 * result arrives in one or two steps: what is known first, then the answer.
 */
import { useEffect, useState } from 'react';

import { cameraPermission, type CameraPermission } from '@/platform/live-camera';

/** Null until it is known. The person is asked once, when that is still open. */
export function useCameraPermission(): CameraPermission | null {
  const [permission, setPermission] = useState<CameraPermission | null>(null);
  useEffect(() => {
    let isGone = false;
    const tell = (known: CameraPermission) => {
      if (!isGone) setPermission(known);
    };
    async function find() {
      const known = await cameraPermission.get();
      tell(known);
      // Once unmounted, the hook neither opens the question nor sets state.
      if (!known.granted && known.canAskAgain && !isGone) tell(await cameraPermission.ask());
    }
    find().catch((error: unknown) => console.warn('Couldn’t ask for the camera.', error));
    return () => {
      isGone = true;
    };
  }, []);
  return permission;
}
