/*
 * Builds the table of native modules that startNativeSide lays over React Native's own. The
 * entries hold fixed answers or empty functions, except that Reanimated and Worklets call the
 * host's installers and then report true. Unlike React Native's modules these aren't wrapped, so a
 * function that isn't listed is undefined, and calling it throws.
 */
import { SCREEN } from './screen-size';
import type { Host, Props } from './types';

/** Functions that need no answer. */
const quiet = (...names: string[]) => Object.fromEntries(names.map((name) => [name, () => {}]));

/** The native modules of installed packages that are made as React Native's own are. Their specs list the functions. */
export const packageModules = (host: Host): Record<string, Props> => ({
  KeyboardController: {
    getConstants: () => ({ keyboardBorderRadius: 0 }),
    viewPositionInWindow: async () => ({ x: 0, y: 0, width: 0, height: 0 }),
    ...quiet('setInputMode', 'setDefaultMode', 'preload', 'dismiss', 'setFocusTo', 'addListener', 'removeListeners'),
  },
  RNCSafeAreaContext: {
    // With these the first drawing can already leave 59 points free at the top and 34 at the
    // bottom, without waiting for a measurement.
    getConstants: () => ({ initialWindowMetrics: { insets: SCREEN.insets, frame: { x: 0, y: 0, width: SCREEN.width, height: SCREEN.height } } }),
  },
  RNCWebViewModule: { isFileUploadSupported: async () => true, ...quiet('shouldStartLoadWithLockIdentifier') },
  RNGestureHandlerModule: {
    install: () => true,
    ...quiet('createGestureHandler', 'attachGestureHandler', 'updateGestureHandler', 'dropGestureHandler', 'flushOperations'),
    ...quiet('handleSetJSResponder', 'handleClearJSResponder'),
  },
  RNSModule: {},
  RNSVGRenderableModule: {},
  RNSVGSvgViewModule: {},
  ReanimatedModule: { installTurboModule: () => (host.installReanimated(), true) },
  WorkletsModule: { installTurboModule: () => (host.installWorklets(), true), ...quiet('start') },
});
