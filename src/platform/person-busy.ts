import { Keyboard } from 'react-native';

import { topLayer } from './open-layers';

export const isPersonWriting = (): boolean => Keyboard.isVisible();

/** Whether somebody writes, or looks at what lies over the app's screens. Nothing may come by itself then. */
export const isPersonBusy = (): boolean => topLayer() !== undefined || isPersonWriting();
