/*
 * A small labelled button whose colours change when it is chosen. It holds no state: the caller
 * passes chosen and changes it in onPress, so it serves both as a switch and, with chosen left
 * out, as a plain button.
 */
import { Pressable, Text } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';

interface ChoiceProps {
  label: string;
  chosen?: boolean;
  onPress: () => void;
}

/** A switch of the gallery itself. */
export function Choice({ label, chosen = false, onPress }: ChoiceProps) {
  const styles = useStyles();
  return (
    <Pressable role="button" onPress={onPress} style={[styles.choice, chosen && styles.chosen]}>
      <Text style={[styles.label, chosen && styles.chosenLabel]}>{label}</Text>
    </Pressable>
  );
}

/**
 * The chosen styles come second in their arrays, so they replace only the colours.
 */
const useStyles = createThemedStyles((colors) => ({
  choice: {
    alignSelf: 'flex-start',
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.xs,
    borderRadius: radius.card,
    backgroundColor: colors.secondary,
  },
  chosen: { backgroundColor: colors.primary },
  label: { ...typography.footnote, color: colors.foreground },
  chosenLabel: { color: colors.primaryForeground },
}));
