import * as Haptics from 'expo-haptics';
import { Platform } from 'react-native';

/** Starts one touch feedback. Rejects where the phone can't play it. */
export type Feedback = () => Promise<void>;

export const impact =
  (style: keyof typeof Haptics.ImpactFeedbackStyle): Feedback =>
  () =>
    Haptics.impactAsync(Haptics.ImpactFeedbackStyle[style]);

export const notification =
  (type: keyof typeof Haptics.NotificationFeedbackType): Feedback =>
  () =>
    Haptics.notificationAsync(Haptics.NotificationFeedbackType[type]);

export const selectionChange: Feedback = () => Haptics.selectionAsync();

/** One of Android's own feedback constants. */
export const androidEffect =
  (effect: keyof typeof Haptics.AndroidHaptics): Feedback =>
  () =>
    Haptics.performAndroidHapticsAsync(Haptics.AndroidHaptics[effect]);

/** Android's API level; null on other systems. */
export const androidLevel = Platform.OS === 'android' ? Platform.Version : null;
