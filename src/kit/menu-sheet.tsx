import { createContext, isValidElement, useContext, useMemo, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { MenuFrame } from '@/controls/menu/menu-frame';
import { MENU_INSET, MenuRow as Row } from '@/controls/menu/menu-row';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { afterLayer } from '@/platform/layer';

import { flatten, wordsOf } from './children';
import { glyphOf } from './glyphs';
import { SlotProvider } from './place';

interface Menu {
  /** Does what was chosen. In a menu's sheet that is once the sheet is gone. */
  choose: (action: (() => void) | undefined) => void;
}

const MenuContext = createContext<Menu>({ choose: (action) => action?.() });
const GroupContext = createContext(0);

export const useMenu = () => useContext(MenuContext);

/** The place of what is drawn among the children of its sheet. */
export const useMenuGroupIndex = () => useContext(GroupContext);

interface MenuSheetFrameProps {
  title?: string;
  children?: ReactNode;
  onClose: () => void;
}

/** The sheet of a menu, for as long as it is drawn. */
export function MenuSheetFrame({ title, children, onClose }: MenuSheetFrameProps) {
  const styles = useStyles();
  const menu = useMemo(
    () => ({
      choose: (action: (() => void) | undefined) => {
        onClose();
        if (action) afterLayer(action);
      },
    }),
    [onClose],
  );
  const head = title ? (
    <Text numberOfLines={1} style={styles.title}>
      {title}
    </Text>
  ) : null;
  return (
    <MenuFrame onClose={onClose} head={head}>
      <MenuContext value={menu}>
        <SlotProvider slot="menu">
          {flatten(children).map((child, index) => (
            <GroupContext key={isValidElement(child) ? child.key : index} value={index}>
              {child}
            </GroupContext>
          ))}
        </SlotProvider>
      </MenuContext>
    </MenuFrame>
  );
}

interface MenuRowProps {
  label?: string;
  /** Gives the words where there is no label. */
  children?: ReactNode;
  symbol?: string;
  destructive?: boolean;
  disabled?: boolean;
  /** Given for rows that stand for a choice. */
  checked?: boolean;
  onPress: () => void;
}

export const MenuRow = ({ label, children, symbol, onPress, ...item }: MenuRowProps) => (
  <Row item={{ ...item, key: '', label: label ?? wordsOf(children), icon: glyphOf(symbol)?.fallback }} onPress={onPress} />
);

/** Heads a group of rows. */
export function MenuNote({ children }: { children?: ReactNode }) {
  const styles = useStyles();
  return (
    <Text numberOfLines={2} style={styles.note}>
      {children}
    </Text>
  );
}

export const MenuDivider = () => <View style={useStyles().divider} />;

const useStyles = createThemedStyles((colors) => {
  const muted = { ...typography.footnote, color: colors.foregroundMuted, paddingHorizontal: MENU_INSET };
  return {
    title: { ...muted, paddingTop: 4, paddingBottom: 8 },
    note: { ...muted, paddingTop: 8, paddingBottom: 4 },
    divider: {
      height: StyleSheet.hairlineWidth,
      marginVertical: 4,
      marginHorizontal: MENU_INSET,
      backgroundColor: colors.hairline,
    },
  };
});
