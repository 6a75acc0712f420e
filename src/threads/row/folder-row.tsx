/*
 * Draws a project as a row of the thread list: its name opens it, and the fold arrow, the menu and
 * the button for a new chat follow. The list's version builds the menu and ties the actions to the
 * list's context and to the folded state. The row itself gets everything as props, so it can be
 * drawn without that context. One menu serves the long press, the dots and the actions on the main
 * part.
 */
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import IconPlus from '@tabler/icons-react-native/IconPlus';
import { memo } from 'react';
import { Pressable, Text, View } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';

import { threadHost } from '@/app-state/thread-host';
import { FOLDER, ROW } from '@/controls/list-metrics';
import type { MenuItem } from '@/controls/menu/menu-row';
import { PROJECT_GLYPH } from '@/controls/project-glyph';
import { Icon } from '@/foundation/icon';
import { duration, ease } from '@/foundation/motion';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { menuRequest } from '@/platform/menu-request';
import { setFolderFolded } from '@/thread-data/folded-folders';
import type { Folder } from '@/thread-data/folders';

import { SheetContextMenu } from '../context-menu';
import { flattenMenu, menuActions } from '../flatten-menu';
import { buildFolderMenu } from '../folder-menu';
import { EMPTY_FOLDER_PADDING } from '../list/row-places';
import { useThreadListContext } from '../thread-list-context';
import { dimmed, MENU_BUTTON, MENU_GLYPH, MenuButton, square } from './menu-button';
import { FOCUS_RING, HOLD_MS, holdWash, ROW_TOUCH, RowHighlight, usePressWash } from './press-wash';

interface ListRowProps {
  folder: Folder;
  /** Of the threads in it. */
  count: number;
  /**
   * Whether its chats are shown. The same value is the next folded state: an open row passes true
   * to `setFolderFolded` and is folded, a folded one passes false and opens.
   */
  open: boolean;
}

/** A project in the thread list, with its menu. */
export const FolderListRow = memo(function FolderListRow({ folder, count, open }: ListRowProps) {
  // The memo spares a render when the folder, count and `open` are the same, but a change of this
  // context still gets through.
  const context = useThreadListContext();
  const { id, name } = folder;
  // The last argument runs when the project is deleted from the menu. Without a thread host it
  // does nothing.
  const menu = buildFolderMenu(folder, context, () => threadHost()?.forgetProject(id));
  return (
    <SheetContextMenu title={name} items={menu}>
      {({ onLongPress }) => (
        <FolderRow
          folder={folder}
          count={count}
          open={open}
          menu={menu}
          onOpen={() => context.openProject(id)}
          onToggle={() => setFolderFolded(id, open)}
          onNewChat={() => context.openProject(id, { compose: true })}
          onLongPress={onLongPress}
        />
      )}
    </SheetContextMenu>
  );
});

interface RowProps extends ListRowProps {
  menu: readonly MenuItem[];
  onOpen: () => void;
  onToggle: () => void;
  onNewChat: () => void;
  onLongPress?: () => void;
}

export function FolderRow(props: RowProps) {
  const { folder, count, open, menu, onOpen, onToggle, onNewChat, onLongPress = holdWash } = props;
  const { name } = folder;
  const styles = useStyles();
  const halo = useTextHalo();
  // Only the main part gets these handlers, so pressing a button at the end doesn't tint the row.
  // They may also hold back `onOpen` a little: a tap let go 20 ms after its press began shows the
  // wash for 30 more, to make up 50, and opens the project then.
  const { shown, handlers } = usePressWash(onOpen);
  const toggleLabel = open ? 'Hide chats' : 'Show chats';
  // Folding and the new chat are added to the menu's items, so the main part offers what the small
  // buttons beside it do.
  const actions = menuActions([
    ...flattenMenu(menu),
    { key: 'toggle', label: toggleLabel, onPress: onToggle },
    { key: 'new-chat', label: 'New chat', onPress: onNewChat },
  ]);
  // Shared by the main part, the arrow and the plus, so that holding any of them asks for the same
  // menu. On the main part `ROW_TOUCH` is spread later and replaces the delay with 320 - 65 = 255,
  // because a press there begins 65 ms late. The hold takes 320 ms in both cases.
  const held = { ...menuRequest(onLongPress), delayLongPress: HOLD_MS };

  return (
    <View style={styles.row}>
      <RowHighlight shown={shown} />
      <Pressable
        {...handlers}
        {...actions}
        {...held}
        {...ROW_TOUCH}
        role="button"
        aria-label={`${name}, project, ${count === 1 ? '1 chat' : `${count} chats`}`}
        accessibilityHint="Opens the project"
        style={styles.main}
      >
        <View style={styles.glyph}>
          <Icon {...PROJECT_GLYPH} size={FOLDER.glyph} weight="medium" ink="foreground" />
        </View>
        <Text numberOfLines={1} style={[styles.name, halo]}>
          {name}
        </Text>
      </Pressable>
      <Pressable
        {...held}
        role="button"
        aria-label={`${toggleLabel} in ${name}`}
        aria-expanded={open}
        onPress={onToggle}
        style={({ pressed }) => [styles.fold, pressed && dimmed]}
      >
        <Chevron open={open} />
      </Pressable>
      <MenuButton items={menu} label={`More for ${name}`} title={name} />
      <Pressable
        {...held}
        role="button"
        aria-label={`New chat in ${name}`}
        onPress={onNewChat}
        style={({ pressed }) => [square, pressed && dimmed]}
      >
        <Icon sf="plus" fallback={IconPlus} size={MENU_GLYPH} weight="semibold" ink="foregroundMuted" />
      </Pressable>
    </View>
  );
}

const TURN = { duration: duration.fast, easing: ease };

/** Points to the right, or down when what it belongs to is open. */
function Chevron({ open }: { open: boolean }) {
  // Goes from 0 to 1 as the row opens. The angle is 90 times that, so halfway, at 0.5, the arrow
  // stands at 45 degrees.
  const turn = useDerivedValue(() => withTiming(open ? 1 : 0, TURN));
  const style = useAnimatedStyle(() => ({ transform: [{ rotate: `${90 * turn.get()}deg` }] }));
  return (
    <Animated.View style={style}>
      <Icon
        sf="chevron.right"
        fallback={IconChevronRight}
        size={FOLDER.chevron}
        weight="semibold"
        ink="foregroundMuted"
      />
    </Animated.View>
  );
}

/** Stands under an open project without chats. */
export function EmptyFolderRow() {
  const styles = useStyles();
  return <Text style={styles.empty}>No chats in this project</Text>;
}

/**
 * The plus is 16 wide in the middle of a button of 32, with (32 - 16) / 2 = 8 free on each side.
 * The row's right padding is smaller by that 8, so the glyph and not its button ends at the
 * gutter. `main` and `fold` stretch to the full height of the row, which leaves no dead strip
 * above or below them.
 */
const useStyles = createThemedStyles((colors) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: ROW.gutter - (MENU_BUTTON - MENU_GLYPH) / 2,
  },
  main: {
    ...FOCUS_RING,
    flex: 1,
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    gap: FOLDER.gap,
    paddingLeft: ROW.gutter,
    paddingVertical: ROW.sidebarPadding,
  },
  glyph: { width: FOLDER.glyph, alignItems: 'center' },
  name: {
    flexShrink: 1,
    fontSize: ROW.titleSize,
    lineHeight: ROW.titleLine,
    fontWeight: '500',
    color: colors.foreground,
  },
  fold: { ...FOCUS_RING, width: 28, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  empty: {
    fontSize: ROW.metaSize,
    lineHeight: ROW.metaLine,
    paddingLeft: ROW.gutter + FOLDER.indent,
    paddingRight: ROW.gutter,
    paddingVertical: EMPTY_FOLDER_PADDING,
    color: colors.foregroundMuted,
  },
}));
