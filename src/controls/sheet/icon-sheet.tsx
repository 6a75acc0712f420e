import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { AppIconTile } from '../app-icon-tile';
import { SheetBox } from './sheet-box';

/** How far the words of such a sheet grow with the phone's text size. */
export const ICON_SHEET_TEXT_SCALE = 1.3;

interface IconSheetProps {
  title: string;
  /** Under the title. */
  children?: ReactNode;
  /** The answers at the foot. */
  actions: ReactNode;
}

/** The inside of a sheet that is as tall as what it says: the app's icon, a title, some words and the answers. */
export function IconSheet({ title, children, actions }: IconSheetProps) {
  const styles = useStyles();
  const insets = useSafeAreaInsets();
  return (
    <SheetBox>
      <View style={[styles.sheet, { paddingBottom: insets.bottom + spacing.lg }]}>
        <AppIconTile />
        <Text role="heading" maxFontSizeMultiplier={ICON_SHEET_TEXT_SCALE} style={styles.title}>
          {title}
        </Text>
        {children}
        <View style={styles.actions}>{actions}</View>
      </View>
    </SheetBox>
  );
}

const useStyles = createThemedStyles((colors) => ({
  sheet: {
    alignSelf: 'center',
    width: '100%',
    // A tablet's sheets are wider than the answers should be.
    maxWidth: 440,
    alignItems: 'center',
    paddingTop: spacing.xxl,
    paddingHorizontal: spacing.xl,
  },
  title: {
    marginTop: 20,
    marginBottom: spacing.sm,
    fontSize: 24,
    lineHeight: 30,
    fontWeight: '700',
    letterSpacing: -0.3,
    textAlign: 'center',
    color: colors.foreground,
  },
  actions: { alignSelf: 'stretch', marginTop: spacing.xl },
}));
