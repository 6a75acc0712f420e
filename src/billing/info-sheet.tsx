import { Text } from 'react-native';

import { ICON_SHEET_TEXT_SCALE, IconSheet } from '@/controls/sheet/icon-sheet';
import { UpdateActions } from '@/controls/sheet/update-actions';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

interface InfoSheetProps {
  title: string;
  /** Empty ones are left out. */
  lines: readonly (string | null)[];
  /** The words of the main button. */
  action: string;
  onAction: () => void;
  busy?: boolean;
  secondary?: string | null;
  onSecondary?: () => void;
  /** Keeps the second button's place while there is none. */
  secondaryRoom?: boolean;
}

/** A sheet that tells one thing and takes one answer or two. */
export function InfoSheet({
  title,
  lines,
  action,
  onAction,
  busy = false,
  secondary = null,
  onSecondary = () => {},
  secondaryRoom = false,
}: InfoSheetProps) {
  const styles = useStyles();
  const colors = useColors();
  return (
    <IconSheet
      title={title}
      actions={
        <UpdateActions
          action={action}
          onAction={onAction}
          busy={busy}
          decline={secondary}
          onDecline={onSecondary}
          declineRoom={secondaryRoom}
          fill={colors.primary}
          ink={colors.primaryForeground}
        />
      }
    >
      {lines.map(
        (line, place) =>
          line && (
            <Text key={place} maxFontSizeMultiplier={ICON_SHEET_TEXT_SCALE} style={styles.line}>
              {line}
            </Text>
          ),
      )}
    </IconSheet>
  );
}

const useStyles = createThemedStyles((colors) => ({
  line: { ...typography.subtitle, color: colors.foregroundMuted, textAlign: 'center' },
}));
