import IconChevronLeft from '@tabler/icons-react-native/IconChevronLeft';
import { Fragment, useState, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { holdTouchesHere } from '@/platform/taps';
import { afterLayer } from '@/platform/layer';

import { MenuFrame } from './menu-frame';
import { MENU_INSET, MenuRow, standsOut, type MenuItem } from './menu-row';

interface MenuSheetProps {
  /** Stands above the rows; an empty text leaves them alone. */
  title: string;
  items: readonly MenuItem[];
  /** What the choice is about. It scrolls with the rows, which stand below all of it. */
  about?: ReactNode;
  /** Asks the owner to draw the menu no longer. */
  onClose: () => void;
}

/** A list of things to choose from. A row may lead to a submenu, which takes the list's place. */
export function MenuSheet({ title, items, about, onClose }: MenuSheetProps) {
  const styles = useStyles();
  const [openKey, setOpenKey] = useState<string | null>(null);
  const parent = items.find((item) => item.key === openKey && item.children);
  const rows = parent?.children ?? items;
  const show = (key: string | null) => {
    // The second tap of two would choose what comes to lie there.
    holdTouchesHere();
    setOpenKey(key);
  };
  const goUp = () => show(null);

  const choose = (item: MenuItem) => {
    if (item.children) {
      show(item.key);
      return;
    }
    onClose();
    if (item.onPress) afterLayer(item.onPress);
  };

  return (
    <MenuFrame
      onClose={onClose}
      onBack={parent ? goUp : onClose}
      head={parent ? <BackRow label={parent.label} onPress={goUp} /> : title ? <Title text={title} /> : null}
    >
      {about && !parent && <View style={styles.about}>{about}</View>}
      {rows.map((item, index) => (
        <Fragment key={item.key}>
          {item.divided && index > 0 && <View style={styles.divider} />}
          <MenuRow item={item} onPress={() => choose(item)} />
        </Fragment>
      ))}
    </MenuFrame>
  );
}

function Title({ text }: { text: string }) {
  const styles = useStyles();
  return (
    <Text numberOfLines={1} style={[styles.muted, styles.title]}>
      {text}
    </Text>
  );
}

function BackRow({ label, onPress }: { label: string; onPress: () => void }) {
  const styles = useStyles();
  return (
    <Pressable
      role="button"
      aria-label="Back"
      onPress={onPress}
      style={(state) => [styles.back, standsOut(state) && styles.held]}
    >
      <Icon sf="chevron.left" fallback={IconChevronLeft} size={18} ink="foregroundMuted" />
      <Text numberOfLines={1} style={[styles.muted, styles.backLabel]}>
        {label}
      </Text>
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  divider: {
    height: StyleSheet.hairlineWidth,
    marginVertical: 4,
    marginHorizontal: MENU_INSET,
    backgroundColor: colors.hairline,
  },
  muted: { ...typography.footnote, color: colors.foregroundMuted },
  title: { paddingHorizontal: MENU_INSET, paddingTop: 4, paddingBottom: 8 },
  about: { paddingHorizontal: MENU_INSET, paddingBottom: 8 },
  back: {
    minHeight: 36,
    paddingHorizontal: spacing.lg,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  backLabel: { flexShrink: 1 },
  held: { backgroundColor: colors.hover },
}));
