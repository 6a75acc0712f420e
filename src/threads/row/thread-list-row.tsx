import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { ROW } from '@/controls/list-metrics';
import { formatThreadDate } from '@/foundation/thread-dates';
import { useLockedView } from '@/locked/use-locked-view';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

import { SheetContextMenu } from '../context-menu';
import { useThreadFolders, useThreadListContext } from '../thread-list-context';
import { buildThreadMenu } from '../thread-menu';
import { MENU_BUTTON, MENU_GLYPH, MenuButton } from './menu-button';
import { ThreadRow } from './thread-row';

interface Props {
  thread: ThreadSummary;
  /** As `useToday` gives it. */
  today: number;
  active: boolean;
  running: boolean;
  indented: boolean;
  /** One line alone, for the list beside a chat. */
  sidebar?: boolean;
  /** The menu also has a button. */
  menuButton?: boolean;
}

/** A thread in the list of a screen, with its menu. */
export const ThreadListRow = memo(function ThreadListRow(props: Props) {
  const { today, active, running, indented, sidebar = false } = props;
  const context = useThreadListContext();
  const { thread, isOpen } = useLockedView(props.thread);
  const folders = useThreadFolders();
  // Nothing can be done yet with what the backend doesn't know.
  const menu = thread.waits ? [] : buildThreadMenu(thread, folders, context, isOpen);
  const menuButton = props.menuButton === true && menu.length > 0;

  const row = (
    <SheetContextMenu title={thread.title} items={menu}>
      {({ onLongPress }) => (
        <ThreadRow
          thread={thread}
          dateLabel={formatThreadDate(thread.updatedAt, today)}
          sidebar={sidebar}
          active={active}
          running={running}
          indented={indented}
          menu={menu}
          trailingRoom={menuButton ? MENU_BUTTON : 0}
          onPress={() => context.open(props.thread)}
          onPressIn={() => {
            if (!thread.waits) context.prewarm(thread.id);
          }}
          onLongPress={thread.waits ? undefined : onLongPress}
        />
      )}
    </SheetContextMenu>
  );
  if (!menuButton) return row;
  return (
    <View>
      {row}
      <View style={styles.button}>
        <MenuButton items={menu} label={`More for ${thread.title}`} title={thread.title} />
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: ROW.gutter - (MENU_BUTTON - MENU_GLYPH) / 2,
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
});
