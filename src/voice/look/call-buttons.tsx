/*
 * Two ready-made call buttons, one to mute and one to hang up, that keep no state and report
 * presses to their owner.
 */
import IconMicrophoneFilled from '@tabler/icons-react-native/IconMicrophoneFilled';
import IconMicrophoneOff from '@tabler/icons-react-native/IconMicrophoneOff';
import IconPhoneOff from '@tabler/icons-react-native/IconPhoneOff';

import { CallButton } from './call-button';

const MICROPHONE = { sf: 'mic.fill', fallback: IconMicrophoneFilled } as const;
const SILENCED = { sf: 'mic.slash.fill', fallback: IconMicrophoneOff } as const;
const HANG_UP = { sf: 'phone.down.fill', fallback: IconPhoneOff } as const;

type Size = 'large' | 'small';

interface MuteProps {
  muted: boolean;
  onMute: (muted: boolean) => void;
  size?: Size;
}

/**
 * The icon shows the present state, the name tells what a press does, and the callback gets the
 * wanted state: true when not muted yet.
 */
export const MuteButton = ({ muted, onMute, size }: MuteProps) => (
  <CallButton
    icon={muted ? SILENCED : MICROPHONE}
    accessibilityLabel={muted ? 'Unmute' : 'Mute'}
    selected={muted}
    size={size}
    onPress={() => onMute(!muted)}
  />
);

export const EndButton = ({ onEnd, size }: { onEnd: () => void; size?: Size }) => (
  <CallButton icon={HANG_UP} label="End" accessibilityLabel="End the call" prominent size={size} onPress={onEnd} />
);
