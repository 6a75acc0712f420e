import IconChevronDown from '@tabler/icons-react-native/IconChevronDown';
import { useState, type ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { VoiceCall } from '@/app-state/voice-call';
import type { CallPicture } from '@/app-state/voice-call-pictures';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { useAppActive } from '@/foundation/visibility';
import type { OpenCallPicture } from '@/media/painting/voice-picture';
import type { PullCard } from '@/message/pull-card';
import { saidAs } from '@/platform/said-as';

import { callStatus } from '../call-status';
import { useVoiceCodeCards } from '../use-voice-code-cards';
import { VoiceCodeCards } from '../voice-code-cards';
import { CALL_BUTTON, CallButton } from './call-button';
import { CallControls, type CallControlsProps } from './call-controls';
import { CaptionLine, Orb } from './call-face';
import { CAPTION_HEIGHT } from './caption-sizes';
import { useStageAside } from './use-stage-aside';
import { VoiceStageMiddle } from './voice-stage-middle';

export interface StageActions extends Omit<CallControlsProps, 'phase' | 'muted'> {
  onMinimize: () => void;
  onOpenPicture: OpenCallPicture;
  onOpenPull: (pull: PullCard) => void;
  /** Draws the face of a pull request, which calls `open` when it is pressed. */
  drawPull: (pull: PullCard, open: () => void) => ReactNode;
}

interface Props extends StageActions, Pick<VoiceCall, 'sessionId' | 'phase' | 'muted' | 'orb' | 'notice'> {
  pictures: readonly CallPicture[];
  /** Something else is shown over the call. */
  aside?: boolean;
}

const BAR_HEIGHT = CALL_BUTTON.bar.side + spacing.xs;
const BELOW = 24;
const ORB_SHARE = 0.62;
const LARGEST_ORB = 300;
/** Until the cards say how high they are. */
const CARDS_AT_FIRST = 132;
const MINIMIZE = { sf: 'chevron.down', fallback: IconChevronDown } as const;

/** A call on the whole screen. */
export function VoiceStage({ sessionId, phase, muted, orb, notice, pictures, aside = false, ...actions }: Props) {
  const styles = useStyles();
  const { width } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const isActive = useAppActive();
  const running = isActive && !aside;
  const bottom = insets.bottom + BELOW;
  const { fade, bar, controls } = useStageAside(aside, {
    top: insets.top + BAR_HEIGHT,
    bottom: bottom + CALL_BUTTON.large.side,
  });

  const cards = useVoiceCodeCards(sessionId);
  const [cardHeight, setCardHeight] = useState(CARDS_AT_FIRST);
  const orbSize = Math.round(Math.min(LARGEST_ORB, width * ORB_SHARE));
  return (
    <View style={[styles.page, { paddingTop: insets.top, paddingBottom: bottom }]}>
      <Animated.View style={[StyleSheet.absoluteFill, styles.ground, fade]} />
      <Animated.View style={[styles.bar, { paddingLeft: insets.left + spacing.lg }, bar]}>
        {phase !== 'ended' && (
          <CallButton icon={MINIMIZE} accessibilityLabel="Minimize" size="bar" haptic={false} onPress={actions.onMinimize} />
        )}
      </Animated.View>
      <Animated.View style={[styles.middle, fade]}>
        <VoiceStageMiddle
          cards={
            cards && (
              <VoiceCodeCards cards={cards} drawPull={actions.drawPull} onOpenPull={actions.onOpenPull} onHeight={setCardHeight} />
            )
          }
          cardHeight={cardHeight}
          orb={
            <View {...saidAs(callStatus(phase, orb, muted).status)}>
              <Orb size={orbSize} running={running} />
            </View>
          }
          orbSize={orbSize}
          under={<Under phase={phase} notice={notice} width={width} running={running} />}
          pictures={pictures}
          running={running}
          onOpenPicture={actions.onOpenPicture}
        />
      </Animated.View>
      <Animated.View style={controls}>
        <CallControls phase={phase} muted={muted} onMute={actions.onMute} onEnd={actions.onEnd} onClose={actions.onClose} />
      </Animated.View>
    </View>
  );
}

interface UnderProps extends Pick<VoiceCall, 'phase' | 'notice'> {
  width: number;
  running: boolean;
}

function Under({ phase, notice, width, running }: UnderProps) {
  const styles = useStyles();
  if (phase === 'connecting') return <Text style={styles.connecting}>Connecting…</Text>;
  if (phase === 'live') return <CaptionLine width={width} running={running} />;
  return notice !== null && <Text style={styles.notice}>{notice}</Text>;
}

const useStyles = createThemedStyles((colors) => ({
  page: { flex: 1 },
  ground: { backgroundColor: colors.background },
  bar: { flexDirection: 'row', height: BAR_HEIGHT, paddingTop: spacing.xs, paddingHorizontal: spacing.lg },
  middle: { flex: 1 },
  connecting: { ...typography.callout, lineHeight: CAPTION_HEIGHT, color: colors.foregroundMuted },
  notice: {
    ...typography.callout,
    maxWidth: 360,
    paddingHorizontal: 24,
    textAlign: 'center',
    color: colors.foregroundSoft,
  },
}));
