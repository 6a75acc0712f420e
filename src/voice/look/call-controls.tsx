/*
 * Shows mute and end while a call connects or runs, and a single close button once it has ended.
 * The owner holds the phase, so pressing end swaps the buttons only when that phase changes.
 */
import IconX from '@tabler/icons-react-native/IconX';
import { StyleSheet, View } from 'react-native';

import type { VoiceCall } from '@/app-state/voice-call';

import { CallButton } from './call-button';
import { EndButton, MuteButton } from './call-buttons';

/**
 * Closing can be reached only in the 'ended' phase, muting and ending only before it.
 */
export interface CallControlsProps extends Pick<VoiceCall, 'phase' | 'muted'> {
  onMute: (muted: boolean) => void;
  onEnd: () => void;
  onClose: () => void;
}

const CLOSE = { sf: 'xmark', fallback: IconX } as const;

/** The buttons at the bottom of the stage. */
export const CallControls = ({ phase, muted, onMute, onEnd, onClose }: CallControlsProps) => (
  <View style={styles.row}>
    {phase === 'ended' ? (
      <CallButton icon={CLOSE} label="Close" accessibilityLabel="Close" prominent onPress={onClose} />
    ) : (
      <>
        <MuteButton muted={muted} onMute={onMute} />
        <EndButton onEnd={onEnd} />
      </>
    )}
  </View>
);

const styles = StyleSheet.create({ row: { flexDirection: 'row', justifyContent: 'center', gap: 16 } });
