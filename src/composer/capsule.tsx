import type { ReactNode, Ref } from 'react';
import { StyleSheet, View } from 'react-native';

import { GlassSurface } from '@/controls/glass-surface';
import { SolidGroundContext } from '@/foundation/theme/theme';
import { HAS_GLASS } from '@/platform/glass';
import { clipped } from '@/platform/styles';

import { RADIUS } from './metrics';

interface Props {
  /** Reaches the view that menus are laid out around. */
  ref?: Ref<View>;
  /** Only what stands on the glass fades. */
  dimmed?: boolean;
  children?: ReactNode;
}

/** The composer's body. */
export function Capsule({ ref, dimmed = false, children }: Props) {
  return (
    <View ref={ref} collapsable={false}>
      <GlassSurface radius={RADIUS} style={StyleSheet.absoluteFill} />
      <View style={[styles.content, dimmed && styles.dimmed]}>
        {/* Without glass it has a flat ground. */}
        <SolidGroundContext value={!HAS_GLASS}>{children}</SolidGroundContext>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { ...clipped, borderRadius: RADIUS },
  dimmed: { opacity: 0.5 },
});
