import { useContext } from 'react';
import { Pressable, Text, View } from 'react-native';

import { FOLDER, ROW } from '@/controls/list-metrics';
import type { MenuItem } from '@/controls/menu/menu-row';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { menuRequest } from '@/platform/menu-request';
import { CodeWaiting } from '@/thread-data/thread-marks';
import type { ThreadSummary } from '@/thread-data/thread-summaries';
import { UnsentThreads } from '@/thread-data/waiting-chats';

import { flattenMenu, menuActions } from '../flatten-menu';
import { FOCUS_RING, holdWash, ROW_TOUCH, RowHighlight, usePressWash, Wash } from './press-wash';
import { CodeClock, LeadingGlyph, RowStatus, UnsentMark } from './row-marks';
import { ThreadTitle } from './thread-title';

const NOT_SENT_YET = 'Not sent yet';

interface Props {
  thread: ThreadSummary;
  dateLabel: string;
  /** One line alone, for the list beside a chat. */
  sidebar: boolean;
  /** It is the thread beside the list. */
  active: boolean;
  /** A reply is being written. */
  running: boolean;
  /** Stands under a project. */
  indented?: boolean;
  /** Also offered as accessibility actions. */
  menu: readonly MenuItem[];
  onPress: () => void;
  onPressIn: () => void;
  onLongPress?: () => void;
  /** Kept free at the right, in points. */
  trailingRoom?: number;
}

/** A thread in a list. */
export function ThreadRow(props: Props) {
  const { thread, dateLabel, sidebar, active, indented = false, menu, trailingRoom = 0 } = props;
  const { onPress, onPressIn, onLongPress = holdWash } = props;
  const styles = useStyles();
  const halo = useTextHalo();
  const { shown, handlers } = usePressWash(onPress, onPressIn);
  const isUnsent = useContext(UnsentThreads).has(thread.id) || thread.waits === 'back';
  // The list may still say so of a reply that nobody can have asked for.
  const running = props.running && !isUnsent;
  const isWaiting = useContext(CodeWaiting).has(thread.id) || thread.code !== undefined;
  const waiting = isWaiting && !running ? { count: thread.code?.count ?? 0 } : null;
  const unseen = thread.unseen === true && !active && !running;

  const spoken = [
    thread.title,
    thread.locked && 'Locked',
    isUnsent ? NOT_SENT_YET : running ? 'Replying' : unseen && 'New reply',
    waiting && (waiting.count > 1 ? `Waiting for ${waiting.count} Code sessions` : 'Waiting for Code'),
    dateLabel,
  ];

  return (
    <Pressable
      {...handlers}
      {...ROW_TOUCH}
      {...menuActions(flattenMenu(menu))}
      {...menuRequest(onLongPress)}
      role="button"
      aria-label={spoken.filter(Boolean).join(', ')}
      accessibilityState={{ selected: active }}
      aria-current={active ? 'page' : undefined}
      style={[
        styles.row,
        sidebar && styles.sidebar,
        indented && styles.indented,
        { paddingRight: ROW.gutter + trailingRoom },
      ]}
    >
      {active && <Wash />}
      <RowHighlight shown={shown} />
      <View style={styles.titleLine}>
        <LeadingGlyph thread={thread} />
        <ThreadTitle title={thread.title} generating={thread.titleStatus === 'generating'} singleLine={sidebar} />
        {isUnsent && <UnsentMark />}
        {waiting && <CodeClock count={waiting.count} />}
        <RowStatus running={running} unseen={unseen} />
      </View>
      {!sidebar && (
        <Text numberOfLines={1} style={[styles.date, halo]}>
          {isUnsent ? `${NOT_SENT_YET} · ${dateLabel}` : dateLabel}
        </Text>
      )}
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: { ...FOCUS_RING, paddingLeft: ROW.gutter, paddingVertical: ROW.paddingVertical },
  sidebar: { paddingVertical: ROW.sidebarPadding },
  indented: { paddingLeft: ROW.gutter + FOLDER.indent },
  titleLine: { flexDirection: 'row', alignItems: 'flex-start' },
  date: { marginTop: ROW.gap, fontSize: ROW.metaSize, lineHeight: ROW.metaLine, color: colors.foregroundSoft },
}));
