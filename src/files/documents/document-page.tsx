/*
 * Takes a document's page from loading to ready or failed. The editor is mounted once the sheet
 * has landed, even if it is still loading, and stays at zero opacity over the skeleton until the
 * phase is ready. A failed phase replaces both with the plain text under a note.
 */
import { useEffect, useState, type ComponentProps } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useLingering } from '@/controls/use-lingering';
import { easeOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { LongProse } from '@/prose/long-prose';

import { PAGE_PADDING } from '../page-measures';
import { DocumentSkeleton } from './document-skeleton';
import { EditorFrame } from './editor-frame';
import { KeyboardRoom } from './keyboard-room';

export type Phase = 'loading' | 'ready' | 'failed';

const FADE = { duration: 220, easing: easeOut };
/**
 * Longer than the 220 ms fade, so the skeleton is still there until the editor covers it.
 */
const SKELETON_LEAVES_MS = 260;

interface Props extends ComponentProps<typeof EditorFrame> {
  phase: Phase;
  /** The sheet has slid in. */
  landed: boolean;
}

/** The editor, what stands for it while it loads, and the plain text when it can't. */
export function DocumentPage({ phase, landed, ...frame }: Props) {
  const hasSkeleton = useLingering(phase === 'loading', SKELETON_LEAVES_MS);
  // The page stays on the sheet while that slides away.
  const [hasLanded, setHasLanded] = useState(landed);
  // Only ever goes from false to true. Setting it while rendering makes React render again before
  // it shows the result, and the check on hasLanded stops that from looping.
  if (landed && !hasLanded) setHasLanded(true);
  if (phase === 'failed') return <ReadOnly text={frame.content} />;
  return (
    <View style={styles.fill}>
      {hasSkeleton && <DocumentSkeleton loading={phase === 'loading'} />}
      {hasLanded && <Shown isReady={phase === 'ready'} frame={frame} />}
    </View>
  );
}

/** The editor comes in over its skeleton. */
function Shown({ isReady, frame }: { isReady: boolean; frame: ComponentProps<typeof EditorFrame> }) {
  const isReduced = useReducedMotion();
  // An editor that is ready when it mounts starts fully visible and has no fade to play.
  const opacity = useSharedValue(isReady ? 1 : 0);
  useEffect(() => {
    // Nothing takes the opacity back to 0, so the editor stays visible if the phase later returns
    // to loading.
    if (isReady) opacity.set(isReduced ? 1 : withTiming(1, FADE));
  }, [isReady, isReduced, opacity]);
  const fading = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Animated.View style={[StyleSheet.absoluteFill, fading]}>
      <KeyboardRoom>
        <EditorFrame {...frame} />
      </KeyboardRoom>
    </Animated.View>
  );
}

function ReadOnly({ text }: { text: string }) {
  const { note } = useStyles();
  return <LongProse text={text} header={<Text style={note}>This document can&apos;t be edited right now.</Text>} contentStyle={styles.read} />;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  read: { paddingTop: PAGE_PADDING.top, paddingHorizontal: PAGE_PADDING.side, paddingBottom: 48 },
});

const useStyles = createThemedStyles((colors) => ({
  note: { ...typography.footnote, marginBottom: 16, color: colors.foregroundMuted },
}));
