import type { ModalProps } from 'react-native';

/** For all that lies over the window: it turns with the phone, and reaches below the system's bars. */
export const OVER_WINDOW: Pick<ModalProps, 'supportedOrientations' | 'statusBarTranslucent' | 'navigationBarTranslucent'> = {
  supportedOrientations: ['portrait', 'landscape'],
  statusBarTranslucent: true,
  navigationBarTranslucent: true,
};
