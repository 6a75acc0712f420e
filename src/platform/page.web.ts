// Who listens to the history before the router does is the first to hear of the way back.
import './back-button.web';
import './page/keys';
import './taps.web';
import type { startPage as phone } from './page';
import { letWordsBeComposed } from './page/composed-words';
import { copyWithShape } from './page/copied-shape';
import { refuseDroppedFiles } from './page/dropped-files';
import { keepFrameTimes } from './page/frame-times';
import { hearCarets } from './page/heard-carets';
import { keepLeavingAside } from './page/leaving-views';
import { keepPageInSight } from './page/page-room';
import { endSwipesWithFinger } from './page/spent-swipes';

export const startPage = (() => {
  keepFrameTimes();
  keepPageInSight();
  refuseDroppedFiles();
  keepLeavingAside();
  letWordsBeComposed();
  hearCarets();
  copyWithShape();
  endSwipesWithFinger();
}) satisfies typeof phone;
