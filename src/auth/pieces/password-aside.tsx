import { Text } from 'react-native';
import Animated from 'react-native-reanimated';

import { REFLOW } from '@/controls/form/message-motion';
import { TextAction } from '@/controls/form/text-action';
import { FIELD_INSET } from '@/controls/form/text-field';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import { PASSWORD_HINT } from '../input-checks';
import type { EntryMode } from './entry-mode';

/** Stands under the password input: the way out for who has forgotten it, or the rule for a new one. */
export function PasswordAside({
  mode,
  onForgot,
  disabled,
}: {
  mode: EntryMode;
  onForgot: () => void;
  disabled: boolean;
}) {
  const styles = useStyles();
  return (
    <Animated.View layout={REFLOW} style={styles.aside}>
      {mode === 'sign-in' ? (
        <TextAction label="Forgot password?" onPress={onForgot} disabled={disabled} />
      ) : (
        <Text style={styles.rule}>{PASSWORD_HINT}</Text>
      )}
    </Animated.View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  aside: {
    flexDirection: 'row-reverse',
    alignItems: 'center',
    // As high in both modes, so that the button below stays in place.
    minHeight: typography.subtitle.lineHeight,
    paddingHorizontal: FIELD_INSET,
  },
  rule: { ...typography.footnote, flex: 1, color: colors.foregroundMuted },
}));
