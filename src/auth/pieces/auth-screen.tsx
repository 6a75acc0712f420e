import IconChevronLeft from '@tabler/icons-react-native/IconChevronLeft';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { GlassIconButton } from '@/controls/glass-icon-button';
import { createThemedStyles } from '@/foundation/theme/theme';
import { size, spacing } from '@/foundation/theme/tokens';

import { goBackOr } from '../go-back';
import { AUTH_PATHS } from '../paths';

/** Clear of the back button, and the same without one, so that headings stand at one height on all screens. */
const CONTENT_TOP = size.barButton + spacing.xl;
const CONTENT_WIDTH = 420;
/** How far the focused input stays above the keyboard: the main button under it is then in sight, too. */
const KEYBOARD_GAP = 112;

interface AuthScreenProps {
  children: ReactNode;
  /** Shows a back button. */
  back?: boolean;
  /** Stands at the bottom of the screen. */
  footer?: ReactNode;
}

/** The frame of a signed-out screen. */
export function AuthScreen({ children, back = false, footer }: AuthScreenProps) {
  const styles = useStyles();
  const insets = useSafeAreaInsets();

  return (
    <View style={styles.screen}>
      <KeyboardAwareScrollView
        bottomOffset={KEYBOARD_GAP}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="interactive"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[
          styles.content,
          {
            paddingTop: insets.top + CONTENT_TOP,
            paddingBottom: insets.bottom + spacing.xl,
            paddingLeft: insets.left + spacing.xl,
            paddingRight: insets.right + spacing.xl,
          },
        ]}
      >
        <View style={styles.column}>
          {children}
          {footer ? <View style={styles.footer}>{footer}</View> : null}
        </View>
      </KeyboardAwareScrollView>
      {back && (
        <View style={[styles.back, { top: insets.top + spacing.sm, left: insets.left + spacing.lg }]}>
          <GlassIconButton
            sf="chevron.left"
            fallback={IconChevronLeft}
            label="Back"
            onPress={() => goBackOr(AUTH_PATHS.signIn)}
          />
        </View>
      )}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  screen: { flex: 1, backgroundColor: colors.background },
  content: { flexGrow: 1 },
  column: { flexGrow: 1, width: '100%', maxWidth: CONTENT_WIDTH, alignSelf: 'center' },
  footer: { marginTop: 'auto', paddingTop: spacing.xxl },
  back: { position: 'absolute' },
}));
