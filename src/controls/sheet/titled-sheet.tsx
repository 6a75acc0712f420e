import IconX from '@tabler/icons-react-native/IconX';
import type { ReactNode } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { PageSheet } from '@/platform/page-sheet';

import { GlassButton } from '../glass-button';
import { SoftScrollEdge } from '../soft-scroll-edge';

const TEXT_SCALE = 1.4;
const SOFT_EDGE = 12;

interface TitledSheetProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  /** How many things the sheet lists. */
  count?: number;
  /** One line under the title. */
  detail?: string;
  children?: ReactNode;
}

/** A page sheet with a title and a close button over a list. */
export function TitledSheet({ visible, onClose, ...page }: TitledSheetProps) {
  return (
    <PageSheet visible={visible} onClose={onClose}>
      <Page {...page} onClose={onClose} />
    </PageSheet>
  );
}

function Page({ title, count, detail, onClose, children }: Omit<TitledSheetProps, 'visible'>) {
  const styles = useStyles();
  const insets = useSafeAreaInsets();
  const line = { numberOfLines: 1, maxFontSizeMultiplier: TEXT_SCALE };
  return (
    <View style={[styles.sheet, { paddingTop: insets.top }]}>
      <View style={styles.header}>
        <View style={styles.heading}>
          <View style={styles.titleLine}>
            <Text {...line} role="heading" style={styles.title}>
              {title}
            </Text>
            {count !== undefined && (
              <Text {...line} style={styles.count}>
                {count}
              </Text>
            )}
          </View>
          {detail && (
            <Text {...line} style={styles.detail}>
              {detail}
            </Text>
          )}
        </View>
        <GlassButton icon={{ sf: 'xmark', fallback: IconX }} label="Close" onPress={onClose} />
      </View>
      <View style={styles.body}>
        <ScrollView contentContainerStyle={[styles.list, { paddingBottom: insets.bottom + spacing.xl }]}>{children}</ScrollView>
        <SoftScrollEdge height={SOFT_EDGE} />
      </View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  sheet: { flex: 1, backgroundColor: colors.sheet },
  header: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: spacing.lg,
    paddingTop: spacing.sm,
    paddingBottom: spacing.xs,
  },
  heading: { flex: 1, minWidth: 0, gap: 2 },
  titleLine: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  title: { ...typography.headline, flexShrink: 1, color: colors.foreground },
  count: { ...typography.subtitle, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
  detail: { ...typography.footnote, textAlign: 'left', color: colors.foregroundMuted },
  body: { flex: 1 },
  list: { paddingTop: SOFT_EDGE },
}));
