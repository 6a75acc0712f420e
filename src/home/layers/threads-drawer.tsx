/*
 * Mounts the thread list and decides when it can be reached. Docked, it renders at once on a glass
 * ground; otherwise it waits for an idle moment or for the drawer to start moving, whichever comes
 * first. The drawer's progress lives in a shared value, and a reaction turns it into the isOut
 * state that drives mounting, reachability and keyboard focus.
 */
import { useEffect, useRef, useState, type ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAnimatedReaction } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';

import { PAGE } from '@/app-state/shell-geometry';
import { GlassSurface } from '@/controls/glass-surface';
import { withAlpha } from '@/foundation/theme/palettes';
import { SolidGroundContext, useTheme } from '@/foundation/theme/theme';
import { HAS_GLASS } from '@/platform/glass';
import { whenIdle } from '@/platform/idle';
import { passKeys } from '@/platform/key-place';
import { ReachableView } from '@/platform/reachable-view';
import { realKeyboard } from '@/platform/real-keyboard';
import { ThreadsPage } from '@/threads/threads-page';

/** In milliseconds: the list is long, so it waits for a quiet moment, but not longer than this. */
const MOUNT_PATIENCE = 1500;
const GLASS_RADIUS = 44;

interface Props extends ComponentProps<typeof ThreadsPage> {
  /** Of the list, in points. */
  width: number;
}

/** The thread list: beside the chat in a wide window, else a page that slides out over it. */
export function ThreadsDrawer({ width, ...page }: Props) {
  const { docked, progress } = page;
  const { left, right } = useSafeAreaInsets();
  const [isMounted, setIsMounted] = useState(false);
  const [isOut, setIsOut] = useState(false);
  // Set during render, so a list pulled out early is mounted in the same commit. It is never
  // unset: the list keeps its state when it slides away.
  if (isOut && !isMounted) setIsMounted(true);

  useEffect(() => (docked ? undefined : whenIdle(() => setIsMounted(true), MOUNT_PATIENCE)), [docked]);
  useAnimatedReaction(
    () => !docked && progress.get() < PAGE.chat,
    (comesOut, wasOut) => {
      // Progress changes with every frame, but only a flip is worth a render. On the first run
      // wasOut is null, so the starting state is reported too.
      if (comesOut !== wasOut) scheduleOnRN(setIsOut, comesOut);
    },
  );

  const list = useRef<View>(null);
  useEffect(() => {
    // Runs after the commit that mounts the list, so the ref is already filled.
    if (isOut && realKeyboard.isUsed()) passKeys(list);
  }, [isOut]);

  if (!isMounted && !docked) return null;
  return (
    <ReachableView isReachable={docked || isOut} style={[styles.drawer, docked ? [styles.docked, { left, width }] : { left, right }]}>
      {docked && <DockedGlass />}
      <SolidGroundContext value={docked && !HAS_GLASS}>
        <View ref={list} style={styles.list}>
          <ThreadsPage {...page} />
        </View>
      </SolidGroundContext>
    </ReachableView>
  );
}

function DockedGlass() {
  const { colors, isDark, pictured } = useTheme();
  // Only a light theme without a picture gets the half-transparent tint.
  const tint = isDark || pictured ? undefined : withAlpha(colors.background, 0.5);
  return <GlassSurface radius={GLASS_RADIUS} tint={tint} style={StyleSheet.absoluteFill} />;
}

const styles = StyleSheet.create({
  drawer: { position: 'absolute', top: 0, bottom: 0 },
  list: { flex: 1, pointerEvents: 'box-none' },
  // Its rows end where the glass does.
  docked: { borderRadius: GLASS_RADIUS, borderCurve: 'continuous', overflow: 'hidden' },
});
