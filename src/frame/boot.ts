import { LogBox } from 'react-native';

// The order of these imports is the order of the start: the splash keeps the phone's own scheme,
// which the saved appearance then overrides for everything else.
import './splash-scheme';
import './launch-curtain';
import '@/foundation/appearance';
import { completePendingSession } from '@/platform/browser-session';
import { startPage } from '@/platform/page';
import { splash } from '@/platform/splash';

if (__DEV__) LogBox.ignoreLogs([/DOM component|RNCWebView.*view tag/i]);

splash.keepUp();
startPage();
completePendingSession();
