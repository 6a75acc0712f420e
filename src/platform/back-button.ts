import { BackHandler } from 'react-native';

/** Android's back button. A listener that answers true has used the press up. */
export function onBackButton(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => subscription.remove();
}

/** Only a browser keeps a history of its own beside the router's. */
export const passOver = (_isPassed: (path: string) => boolean): (() => void) => () => {};
