import { useState } from 'react';
import { Keyboard, Pressable, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import type { VoiceCall } from '@/app-state/voice-call';
import type { CallPicture } from '@/app-state/voice-call-pictures';
import { GlassSurface } from '@/controls/glass-surface';
import type { OpenCallPicture } from '@/media/painting/voice-picture';
import { ReachableView } from '@/platform/reachable-view';

import { callStatus } from '../call-status';
import { EndButton, MuteButton } from './call-buttons';
import { CaptionLine, Orb } from './call-face';
import { CAPTION } from './caption-sizes';
import { QuietStatus } from './quiet-status';
import { useCornerWindow } from './use-corner-window';
import { useWindowCard } from './use-window-card';
import { WINDOW } from './window-geometry';
import { WindowPictureCard } from './window-picture-card';
import { WindowSessions } from './window-sessions';

interface Props {
  call: VoiceCall;
  pictures: readonly CallPicture[];
  /** It may move. */
  running: boolean;
  /** The call is over: the window slides out for good. */
  leaving: boolean;
  /** Something else is shown over the call. */
  aside: boolean;
  onGone: () => void;
  onExpand: () => void;
  onMute: (muted: boolean) => void;
  onEnd: () => void;
  onOpenPicture: OpenCallPicture;
}

/** A call in a corner of the screen, while the person goes on using the app. */
export function VoiceWindow({ call, pictures, running, leaving, aside, onGone, onExpand, onOpenPicture, ...actions }: Props) {
  const { phase, muted, orb, expanded, sessions } = call;
  const [hiddenAt, setHiddenAt] = useState(0);
  const preview = sessions?.preview;
  const card = useWindowCard(!expanded && pictures.length > hiddenAt, preview !== undefined);
  const { drag, cardDrag, style } = useCornerWindow({
    width: WINDOW.width,
    height: card.height,
    fullHeight: card.fullHeight,
    isPaged: pictures.length > 1,
    leaving,
    aside,
    covered: expanded,
    onGone,
  });
  const size = useAnimatedStyle(() => ({ height: card.height.get() }));
  const lowered = useAnimatedStyle(() => ({ transform: [{ translateY: card.extra.get() }] }));
  const { status } = callStatus(phase, orb, muted);

  return (
    <GlassSurface radius={WINDOW.radius} style={[styles.window, size, style]}>
      <ReachableView isReachable={!aside && !expanded} style={StyleSheet.absoluteFill}>
        {card.mounted && (
          <WindowPictureCard
            progress={card.progress}
            extra={card.extra}
            pictures={pictures}
            running={running}
            onOpen={onOpenPicture}
            onHide={() => setHiddenAt(pictures.length)}
            drag={cardDrag}
          />
        )}
        <GestureDetector gesture={drag}>
          <Animated.View style={[styles.controls, lowered]}>
            <View style={styles.row}>
              <MuteButton muted={muted} onMute={actions.onMute} size="small" />
              <Pressable
                role="button"
                aria-label={`Expand the call, ${status}`}
                hitSlop={6}
                onPress={() => {
                  Keyboard.dismiss();
                  onExpand();
                }}
              >
                <Orb size={WINDOW.orb} running={running} />
              </Pressable>
              <EndButton onEnd={actions.onEnd} size="small" />
            </View>
            <View style={styles.words}>
              {phase === 'connecting' && <QuietStatus key="connecting" text="Connecting…" shown />}
              {phase === 'live' && <Spoken status={status} running={running} />}
            </View>
            {preview && <WindowSessions preview={preview} onExpand={onExpand} />}
          </Animated.View>
        </GestureDetector>
      </ReachableView>
    </GlassSurface>
  );
}

/** The captions, and between them what the call does. */
function Spoken({ status, running }: { status: string; running: boolean }) {
  const [isCaptioned, setIsCaptioned] = useState(false);
  return (
    <>
      <CaptionLine size="small" width={WINDOW.captionWidth} running={running} onShowing={setIsCaptioned} />
      <QuietStatus text={status} shown={!isCaptioned} />
    </>
  );
}

const styles = StyleSheet.create({
  window: { position: 'absolute', left: 0, top: 0, width: WINDOW.width, overflow: 'hidden' },
  controls: { paddingTop: WINDOW.pad, paddingBottom: 8 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: WINDOW.orb,
    paddingHorizontal: 14,
  },
  words: { alignItems: 'center', height: CAPTION.small.height, marginTop: 2 },
});
