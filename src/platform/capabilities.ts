import { requireOptionalNativeModule } from 'expo';
import { Platform, TurboModuleRegistry } from 'react-native';

/** What a build can do beyond what every phone can. Callers hide a feature, or draw it in a plainer way, without it. */
export interface Capabilities {
  /** Whether it can place voice calls. */
  hasWebRtc(): boolean;
  /** Whether it can draw on the GPU canvas. */
  hasSkia(): boolean;
  /** Whether it has widgets and Live Activities. */
  hasWidgets(): boolean;
}

const isIos = Platform.OS === 'ios';

/** Asking for a native module starts it, so each is asked for once, and not before somebody needs to know. */
function asked(isThere: () => boolean): () => boolean {
  let answer: boolean | undefined;
  return () => (answer ??= isThere());
}

export const { hasWebRtc, hasSkia, hasWidgets } = {
  hasWebRtc: asked(() => isIos && TurboModuleRegistry.get('WebRTCModule') !== null),
  hasSkia: asked(() => TurboModuleRegistry.get('RNSkiaModule') !== null),
  hasWidgets: asked(() => isIos && requireOptionalNativeModule('ExpoWidgets') !== null),
} satisfies Capabilities;
