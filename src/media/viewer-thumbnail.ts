import { useLayoutEffect, useState } from 'react';
import type { View } from 'react-native';
import { makeMutable, useAnimatedRef, useAnimatedStyle } from 'react-native-reanimated';

import type { PictureFit, ThumbnailVisibility, ViewerOrigin } from './picture-viewer';

const makeVisibility = () => makeMutable<ThumbnailVisibility>('visible');

/**
 * For a view that shows a picture and can open it: the viewer flies out of the view and back into it. `ref` and `style`
 * go on the picture's box; `locate` finds its place in the window when it is pressed.
 */
export function useViewerThumbnail(uri: string | undefined, cacheKey?: string) {
  const ref = useAnimatedRef<View>();

  // A viewer that still holds the handle of an earlier address must not hide the new picture.
  const [shown, setShown] = useState(() => ({ uri, visibility: makeVisibility() }));
  if (shown.uri !== uri) setShown({ uri, visibility: makeVisibility() });
  const { visibility } = shown;
  useLayoutEffect(() => {
    visibility.set('visible');
    return () => visibility.set('gone');
  }, [visibility]);

  const style = useAnimatedStyle(() => ({ opacity: visibility.get() === 'hidden' ? 0 : 1 }));

  const locate = (present: (origin: ViewerOrigin) => void, radius: number, contentFit: PictureFit = 'cover') => {
    const view = ref.current;
    if (!view || !uri) return;
    view.measure((_x, _y, _width, _height, pageX, pageY) =>
      view.measureInWindow((x, y, width, height) => {
        if (visibility.get() === 'gone') return;
        const thumbnail = { uri, cacheKey, ref, visibility, offsetX: x - pageX, offsetY: y - pageY };
        present({ x, y, width, height, radius, contentFit, thumbnail });
      }),
    );
  };

  return { ref, style, locate };
}
