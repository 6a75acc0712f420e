/*
 * Draws one library item as a row of the list and foretells how high that row is. While the host
 * is picking, the row acts as a checkbox with a mark at its end; otherwise it is a button with a
 * menu, and may have a link to its chat below. rowHeight and ItemRow both ask chatOf, so the
 * height counts the chat line exactly when it is drawn.
 */
import IconCircle from '@tabler/icons-react-native/IconCircle';
import IconCircleCheckFilled from '@tabler/icons-react-native/IconCircleCheckFilled';
import IconMessageCircle from '@tabler/icons-react-native/IconMessageCircle';
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { keyOf } from '@/attachments/library-api';
import { tap } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { MiddleText } from '@/platform/middle-text';

import { useLibraryHost, type LibraryHost } from '../host';
import type { LibraryItem } from '../item';
import { detailOf } from '../item-rules';
import { GUTTER, ROW_GAP, ROW_PADDING, ROW_TILE } from '../layout';
import { END_MARK, ItemMenu } from './item-menu';
import { ItemTile } from './item-tile';

interface Props {
  item: LibraryItem;
  /** No line follows. */
  last: boolean;
  onPress: (item: LibraryItem) => void;
}

/**
 * Line heights for text of scale 1; the styles use them too, so that rowHeight matches what is
 * drawn.
 */
const NAME_LINE = 22;
const DETAIL_LINE = 20;
const LINE_GAP = 2;
const CHAT_LINE = 18;

/** The chat that an item came from, where that is still there to be opened. */
function chatOf({ threadId }: LibraryItem, { picking, threadTitles }: Pick<LibraryHost, 'picking' | 'threadTitles'>) {
  // Undefined while picking, for an item without a thread, and for a thread whose title isn't
  // known.
  const title = picking || threadId === null ? undefined : threadTitles.get(threadId);
  // threadId is asked again so that TypeScript knows it isn't null in the result. An empty title
  // still counts as one.
  return threadId === null || title === undefined ? null : { threadId, title };
}

/** How high a row is, in points, with text of this scale. */
export function rowHeight(item: LibraryItem, host: LibraryHost, fontScale: number): number {
  // At scale 1 that is (22 + 20) * 1 + 2 = 44; at scale 1.5 it is 65, as the gap doesn't grow with
  // the text.
  const words = (NAME_LINE + DETAIL_LINE) * fontScale + LINE_GAP;
  const chat = chatOf(item, host) ? CHAT_LINE * fontScale + ROW_PADDING : 0;
  // The hairline counts for the last row too, where it is made transparent but keeps its place.
  return Math.max(ROW_TILE, words) + 2 * ROW_PADDING + chat + StyleSheet.hairlineWidth;
}

/** One item of the list. */
export const ItemRow = memo(function ItemRow({ item, last, onPress }: Props) {
  const styles = useStyles();
  const host = useLibraryHost();
  const { picking, attached, today, openChat } = host;
  const chat = chatOf(item, host);
  // By key and not by id, which is unique only among things of one kind.
  const isAttached = attached.has(keyOf(item));
  return (
    <View testID="library-card">
      <View style={styles.row}>
        <Pressable
          role={picking ? 'checkbox' : 'button'}
          aria-label={item.name}
          aria-checked={picking ? isAttached : undefined}
          onPress={() => {
            tap();
            onPress(item);
          }}
          style={({ pressed }) => [styles.main, pressed && styles.held]}
        >
          <ItemTile item={item} box={SQUARE} />
          <View style={styles.words}>
            <MiddleText style={styles.name}>{item.name}</MiddleText>
            <Text numberOfLines={1} style={styles.detail}>
              {detailOf(item, today)}
            </Text>
          </View>
        </Pressable>
        {picking ? <AttachedMark isAttached={isAttached} /> : <ItemMenu item={item} />}
      </View>
      {chat && (
        <Pressable
          role="link"
          aria-label={`Open chat: ${chat.title}`}
          onPress={() => openChat(chat.threadId)}
          style={({ pressed }) => [styles.chat, pressed && styles.held]}
        >
          <Icon sf="bubble.left" fallback={IconMessageCircle} size={12} ink="foregroundMuted" />
          <Text numberOfLines={1} style={styles.chatTitle}>
            {chat.title}
          </Text>
        </Pressable>
      )}
      <View style={[styles.line, last && styles.noLine]} />
    </View>
  );
});

/**
 * Having `side` and no `width` is what makes ItemTile draw a square.
 */
const SQUARE = { side: ROW_TILE };

/**
 * Takes the place of ItemMenu at the same size, so the words keep their width in both modes. It
 * takes no presses itself.
 */
const AttachedMark = ({ isAttached }: { isAttached: boolean }) => (
  <View style={styles.mark}>
    {isAttached ? (
      <Icon sf="checkmark.circle.fill" fallback={IconCircleCheckFilled} size={22} ink="foreground" />
    ) : (
      <Icon sf="circle" fallback={IconCircle} size={22} ink="foregroundMuted" />
    )}
  </View>
);

/**
 * AttachedMark reads this one; inside ItemRow the name `styles` means the themed styles.
 */
const styles = StyleSheet.create({
  mark: { width: END_MARK, height: END_MARK, alignItems: 'center', justifyContent: 'center' },
});

/**
 * Where the names begin: the chat link and the hairline start there too.
 */
const FROM_NAMES = GUTTER + ROW_TILE + ROW_GAP;

const useStyles = createThemedStyles((colors) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ROW_GAP,
    paddingLeft: GUTTER,
    paddingRight: GUTTER - 8,
    paddingVertical: ROW_PADDING,
  },
  main: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: ROW_GAP },
  held: { opacity: 0.6 },
  words: { flex: 1, minWidth: 0, gap: LINE_GAP },
  name: { fontSize: 17, lineHeight: NAME_LINE, color: colors.foreground },
  detail: { fontSize: 15, lineHeight: DETAIL_LINE, color: colors.foregroundMuted },
  chat: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    marginLeft: FROM_NAMES,
    marginRight: GUTTER + END_MARK,
    paddingBottom: ROW_PADDING,
  },
  chatTitle: { flexShrink: 1, fontSize: 13, lineHeight: CHAT_LINE, color: colors.foregroundSoft },
  line: { height: StyleSheet.hairlineWidth, marginLeft: FROM_NAMES, backgroundColor: colors.hairline },
  noLine: { opacity: 0 },
}));
