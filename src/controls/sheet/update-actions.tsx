import { ActivityIndicator, Pressable, Text, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import { PressableScale } from '../pressable-scale';
import { ICON_SHEET_TEXT_SCALE } from './icon-sheet';

interface UpdateActionsProps {
  /** The words of the main button. */
  action: string;
  onAction: () => void;
  /** Shows a spinner in place of the words, and takes no presses. */
  busy: boolean;
  /** The words of the link below, or null for none. */
  decline: string | null;
  onDecline: () => void;
  /** Keeps the link's place when there is none. */
  declineRoom?: boolean;
  disabled?: boolean;
  /** The main button's colour, and that of its words. */
  fill: string;
  ink: string;
}

/** The two answers at the foot of a sheet. */
export function UpdateActions({
  action,
  onAction,
  busy,
  decline,
  onDecline,
  declineRoom = true,
  disabled = false,
  fill,
  ink,
}: UpdateActionsProps) {
  const styles = useStyles();
  return (
    <View>
      <PressableScale
        accessibilityLabel={action}
        disabled={disabled}
        haptic={!busy}
        onPress={busy ? undefined : onAction}
        style={[styles.main, { backgroundColor: fill }, disabled && styles.faded]}
      >
        {busy ? (
          <ActivityIndicator accessibilityLabel="Loading" color={ink} />
        ) : (
          <Text maxFontSizeMultiplier={ICON_SHEET_TEXT_SCALE} style={[styles.action, { color: ink }]}>
            {action}
          </Text>
        )}
      </PressableScale>
      {decline !== null ? (
        <Pressable
          role="button"
          onPress={onDecline}
          style={({ pressed }) => [styles.decline, pressed && styles.faded]}
        >
          <Text maxFontSizeMultiplier={ICON_SHEET_TEXT_SCALE} style={styles.declineLabel}>
            {decline}
          </Text>
        </Pressable>
      ) : (
        declineRoom && (
          <View aria-hidden style={[styles.decline, styles.invisible]}>
            <Text style={styles.declineLabel}>Not now</Text>
          </View>
        )
      )}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  main: { height: 54, borderRadius: 27, alignItems: 'center', justifyContent: 'center' },
  action: typography.button,
  decline: { height: 40, alignItems: 'center', justifyContent: 'center' },
  declineLabel: { ...typography.label, color: colors.foregroundMuted },
  faded: { opacity: 0.5 },
  invisible: { opacity: 0, pointerEvents: 'none' },
}));
