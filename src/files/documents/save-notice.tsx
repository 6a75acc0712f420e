import IconAlertCircleFilled from '@tabler/icons-react-native/IconAlertCircleFilled';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { DOCK_KEYBOARD_GAP, useDockBottom } from '@/app-state/shell-geometry';
import { useAnnounced } from '@/controls/form/announced';
import { GlassSurface } from '@/controls/glass-surface';
import { Icon } from '@/foundation/icon';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

const RADIUS = 18;
const NOT_SAVED = "Couldn't save your changes.";

/** Says over the foot of a sheet that what was typed isn't saved, and stays clear of the keyboard. */
export function SaveNoticeDock({ error, onHeight }: { error: string | null; onHeight: (height: number) => void }) {
  const dockBottom = useDockBottom();
  const { height, progress } = useKeyboardLift();
  const lifted = useAnimatedStyle(() => ({
    transform: [{ translateY: height.get() + progress.get() * (dockBottom - DOCK_KEYBOARD_GAP) }],
  }));
  if (!error) return null;
  return (
    <View style={layout.layer} onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}>
      <Animated.View pointerEvents="box-none" style={[layout.dock, { marginBottom: dockBottom }, lifted]}>
        <SaveNotice error={error} />
      </Animated.View>
    </View>
  );
}

function SaveNotice({ error }: { error: string }) {
  const styles = useStyles();
  useAnnounced(`${NOT_SAVED} ${error}`, 'urgent');
  return (
    <View style={layout.notice}>
      <GlassSurface radius={RADIUS} style={StyleSheet.absoluteFill} />
      <View style={layout.row}>
        <Icon sf="exclamationmark.circle.fill" fallback={IconAlertCircleFilled} size={16} ink="danger" />
        <Text style={styles.words}>
          {NOT_SAVED} <Text style={styles.reason}>{error}</Text>
        </Text>
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  layer: { position: 'absolute', left: 0, right: 0, bottom: 0, pointerEvents: 'box-none' },
  dock: { paddingHorizontal: spacing.md },
  notice: { marginBottom: spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingHorizontal: spacing.md, paddingVertical: 10 },
});

const useStyles = createThemedStyles((colors) => ({
  words: { ...typography.footnote, flex: 1, color: colors.foreground },
  reason: { color: colors.foregroundSoft },
}));
