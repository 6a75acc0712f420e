import IconX from '@tabler/icons-react-native/IconX';
import { useConvex } from 'convex/react';
import { useEffect, useRef, useState, type ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { onePress } from '@/app-state/one-press';
import { inTime } from '@/foundation/backend/in-time';
import { onLine } from '@/foundation/backend/line';
import type { IconPair } from '@/foundation/icon';
import { useIsThere } from '@/foundation/is-there';
import { holdLayerAlerts } from '@/foundation/layer-alerts';
import { tellFailure } from '@/foundation/tell-failure';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { GLASS_BUTTON, GlassButton } from '../glass-button';
import type { MenuItem } from '../menu/menu-row';
import { MenuSheet } from '../menu/menu-sheet';
import { OnSheetContext } from '../surface';

const BUTTON_GAP = 10;
const TEXT_SCALE = 1.3;

/** A button in the header. */
export interface SheetAction extends IconPair {
  key: string;
  /** Read out by assistive technology. */
  label: string;
  onPress: () => void;
  /** The one that the person is most likely to want. */
  prominent?: boolean;
}

/** The header's menu. */
export interface SheetMenu extends IconPair {
  /** Names the button, and stands above the menu's rows. */
  label: string;
  /** Each press of the button: a chance to fetch the items. */
  onOpen: () => void;
  /** The menu opens once they are there, for who still waits for it. */
  items?: readonly MenuItem[] | null;
}

interface NativeSheetProps {
  title: string;
  detail: string;
  actions: readonly SheetAction[];
  menu?: SheetMenu;
  onClose: () => void;
  /** Laid over the whole sheet. */
  overlay?: ReactNode;
  children?: ReactNode;
}

/** The inside of a page sheet: a header with its buttons, and the page. */
export function NativeSheet({ title, detail, actions, menu, onClose, overlay, children }: NativeSheetProps) {
  const styles = useStyles();
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.sheet, { paddingTop: insets.top }]}>
      <View style={styles.header}>
        <View style={styles.side}>
          <GlassButton icon={CLOSE} label="Close" haptic={false} onPress={onClose} />
          {menu && <MenuButton menu={menu} />}
        </View>
        <View style={styles.heading}>
          <Text role="heading" numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.title}>
            {title}
          </Text>
          <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.detail}>
            {detail}
          </Text>
        </View>
        <View style={[styles.side, styles.trailing]}>
          {actions.map(({ key, label, sf, fallback, prominent, onPress }) => (
            <GlassButton
              key={key}
              icon={{ sf, fallback }}
              label={label}
              haptic={false}
              prominent={prominent}
              onPress={onPress}
            />
          ))}
        </View>
      </View>
      <View style={styles.body}>
        <OnSheetContext value={true}>{children}</OnSheetContext>
      </View>
      {overlay}
    </View>
  );
}

const CLOSE: IconPair = { sf: 'xmark', fallback: IconX };

function MenuButton({ menu: { sf, fallback, label, onOpen, items } }: { menu: SheetMenu }) {
  const client = useConvex();
  const [isOpen, setIsOpen] = useState(false);
  const isThere = useIsThere();
  /** Those who wait for the items: each press, though only the first of them opens the menu. */
  const waiting = useRef<(() => void)[]>([]);
  useEffect(() => {
    if (items) waiting.current.splice(0).forEach((tell) => tell());
  }, [items]);
  // An alert that comes by itself would lie over the menu.
  useEffect(() => (isOpen ? holdLayerAlerts() : undefined), [isOpen]);

  const open = () => {
    onOpen();
    if (items) return setIsOpen(true);
    const coming = new Promise<void>((resolve) => void waiting.current.push(resolve));
    const press = { name: `open ${label}`, says: 'Loading…' };
    onePress(press, async (isHere) => {
      await onLine(client, () => inTime(coming));
      // It would take the keys of whoever writes by now.
      if (isHere()) setIsOpen(true);
    }).catch((error: unknown) => {
      if (isThere.current) tellFailure("Couldn't open that", error);
    });
  };
  return (
    <>
      <GlassButton icon={{ sf, fallback }} label={label} haptic={false} onPress={open} />
      {isOpen && items && <MenuSheet title={label} items={items} onClose={() => setIsOpen(false)} />}
    </>
  );
}

const useStyles = createThemedStyles((colors) => ({
  sheet: { flex: 1, backgroundColor: colors.sheet },
  header: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: spacing.lg,
    paddingTop: 12,
    paddingBottom: 6,
  },
  // Both sides are equally wide, which keeps the heading in the middle of the sheet.
  side: { width: 2 * GLASS_BUTTON + BUTTON_GAP, flexDirection: 'row', gap: BUTTON_GAP },
  trailing: { justifyContent: 'flex-end' },
  heading: { flex: 1, minWidth: 0, alignItems: 'center', gap: 1 },
  title: { ...typography.headline, color: colors.foreground },
  detail: { ...typography.footnote, color: colors.foregroundMuted },
  body: { flex: 1 },
}));
