import type { LiveActivityComponent } from 'expo-widgets';

import type { VoiceActivityProps } from './voice-activity-state';

/** Only iPhones draw it; theirs is in the file for them. */
export const voiceCallActivity: LiveActivityComponent<VoiceActivityProps> = () => ({ banner: null });
