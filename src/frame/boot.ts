import { LogBox } from 'react-native';

// The order of these imports is the order of the start: the splash keeps the phone's own scheme,
// which the saved appearance then overrides for everything else.
import './splash-scheme';
import './launch-curtain';
import '@/foundation/appearance';
// Whoever listens first is the first to hear of a browser's way back: not the router.
import '@/platform/back-button';
// It has to know where the first press was, too.
import '@/platform/hold-touches';
import { completePendingSession } from '@/platform/browser-session';
import { letWordsBeComposed } from '@/platform/composed-words';
import { copyWithShape } from '@/platform/copied-shape';
import { refuseDroppedFiles } from '@/platform/dropped-files';
import { keepFrameTimes } from '@/platform/frame-times';
import { hearCarets } from '@/platform/heard-carets';
import { keepKeysNear } from '@/platform/keys-near';
import { keepLeavingAside } from '@/platform/leaving-views';
import { openLinksByKey } from '@/platform/link-keys';
import { keepPageInSight } from '@/platform/page-room';
import { scrollDialogsByKey } from '@/platform/scroll-keys';
import { dropSlippedTaps } from '@/platform/slipped-taps';
import { endSwipesWithFinger } from '@/platform/spent-swipes';
import { splash } from '@/platform/splash';

if (__DEV__) LogBox.ignoreLogs([/DOM component|RNCWebView.*view tag/i]);

splash.keepUp();
keepFrameTimes();
keepPageInSight();
keepKeysNear();
refuseDroppedFiles();
scrollDialogsByKey();
keepLeavingAside();
openLinksByKey();
letWordsBeComposed();
hearCarets();
copyWithShape();
endSwipesWithFinger();
dropSlippedTaps();
completePendingSession();
