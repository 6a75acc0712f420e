/*
 * Draws the head of a changed file's card: a pressable part that folds or unfolds the card, and
 * beside it a menu that copies the path or the diff. Whether it is expanded is held by the parent,
 * and a press only hands the path back through `toggle`. The line counts stand at the right, or
 * move below the name when the window is too narrow for both.
 */
import IconChevronDown from '@tabler/icons-react-native/IconChevronDown';
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import IconDots from '@tabler/icons-react-native/IconDots';
import IconFile from '@tabler/icons-react-native/IconFile';
import IconFileDiff from '@tabler/icons-react-native/IconFileDiff';
import { memo } from 'react';
import { Pressable, useWindowDimensions, View } from 'react-native';

import { MenuPill } from '@/controls/menu/menu-pill';
import { lookOf } from '@/foundation/file-kinds/file-look';
import { folderOf, nameOf } from '@/foundation/file-kinds/paths';
import { succeed } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { tellFailure } from '@/foundation/tell-failure';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { writeClipboard } from '@/platform/clipboard';
import { MiddleText } from '@/platform/middle-text';

import { LineCounts } from '../line-counts';
import { CARD_RADIUS } from './card-shape';
import type { FileChange } from './file-change';

const TEXT_SCALE = 1.35;
/** What the row takes beside its counts, in points, and a figure of them. */
const ROOM_FOR_NAME = 240;
const FIGURE = 8;
/**
 * Limits the text scale used in the estimate of the counts' width, so a very large phone setting
 * does not raise the threshold further.
 */
const COUNTS_SCALE = 1.4;

interface Props {
  file: FileChange;
  expanded: boolean;
  /**
   * Should stay the same function between renders, since `memo` compares props by identity and a
   * fresh one would draw the row again.
   */
  toggle: (path: string) => void;
}

/** The head of one changed file's card. */
export const ChangeRow = memo(function ChangeRow({ file, expanded, toggle }: Props) {
  const styles = useStyles();
  const { scheme } = useTheme();
  const { width, fontScale } = useWindowDimensions();
  // Slashes are evened out for the name, folder, icon and spoken label. `toggle` and "Copy path"
  // get `file.path` untouched, so the parent can match it against its own files.
  const path = file.path.replaceAll('\\', '/');
  const name = nameOf(path);
  const folder = folderOf(path);
  const status = statusOf(file);
  const look = lookOf({ kind: 'file', path }, scheme);
  // Counts the digits of both numbers, with 3 more for what surrounds them.
  const figures = String(file.added).length + String(file.removed).length + 3;
  // With 1234 added and 567 removed there are 4 + 3 + 3 = 10 figures. At a font scale of 2, capped
  // at 1.4, the threshold is 240 + 10 × 8 × 1.4 = 352, so a window 320 wide is narrow. At 12 and 5
  // with scale 1 it is 288, and the same window is not.
  const isNarrow = width < ROOM_FOR_NAME + figures * FIGURE * Math.min(fontScale, COUNTS_SCALE);
  const counts = <LineCounts added={file.added} removed={file.removed} />;
  const { patch } = file;

  return (
    <View style={[styles.card, !expanded && styles.folded]}>
      <Pressable
        role="button"
        aria-expanded={expanded}
        aria-label={[path, status, `${file.added} added, ${file.removed} removed`].filter(Boolean).join(', ')}
        onPress={() => toggle(file.path)}
        style={styles.toggle}
      >
        <Icon
          sf={expanded ? 'chevron.down' : 'chevron.right'}
          fallback={expanded ? IconChevronDown : IconChevronRight}
          size={12}
          weight="semibold"
          ink="foregroundMuted"
        />
        <Icon sf={look.symbol} fallback={IconFile} size={19} color={look.color} />
        <View style={styles.words}>
          <MiddleText maxFontSizeMultiplier={TEXT_SCALE} style={styles.name}>
            {name}
          </MiddleText>
          {folder ? (
            <MiddleText maxFontSizeMultiplier={TEXT_SCALE} style={styles.detail}>
              {folder}
            </MiddleText>
          ) : null}
          {status ? (
            <MiddleText maxFontSizeMultiplier={TEXT_SCALE} style={styles.detail}>
              {status}
            </MiddleText>
          ) : null}
          {isNarrow && counts}
        </View>
        {!isNarrow && counts}
      </Pressable>
      <MenuPill
        large
        icon={{ sf: 'ellipsis', fallback: IconDots }}
        accessibilityLabel={`Actions for ${name}`}
        items={[
          { key: 'path', label: 'Copy path', sf: 'doc.on.doc', icon: IconCopy, onPress: () => void copy(file.path) },
          {
            key: 'diff',
            label: 'Copy diff',
            sf: 'plusminus',
            icon: IconFileDiff,
            disabled: !patch,
            // A missing or empty patch disables the item, and the fallback keeps the argument a
            // string.
            onPress: () => void copy(patch ?? ''),
          },
        ]}
      />
    </View>
  );
});

/**
 * Gives an empty string for other kinds, which leaves out the status line and its part of the
 * spoken label.
 */
function statusOf({ kind, previousPath }: FileChange): string {
  if (kind === 'renamed') return previousPath ? `Renamed from ${previousPath}` : 'Renamed';
  return kind === 'added' ? 'Added' : kind === 'deleted' ? 'Deleted' : '';
}

/**
 * The menu items discard the promise, so success and failure are both told to the user here.
 */
async function copy(text: string) {
  if (await writeClipboard(text)) succeed();
  else tellFailure('Couldn’t copy', 'Try again.');
}

/**
 * The top corners are round in both states. The bottom ones are rounded only while folded, because
 * an expanded card goes on below this row.
 */
const useStyles = createThemedStyles((colors) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    marginTop: 10,
    paddingRight: 10,
    backgroundColor: colors.sheetCard,
    borderTopLeftRadius: CARD_RADIUS,
    borderTopRightRadius: CARD_RADIUS,
  },
  folded: { borderBottomLeftRadius: CARD_RADIUS, borderBottomRightRadius: CARD_RADIUS },
  toggle: {
    flex: 1,
    minWidth: 0,
    minHeight: 62,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 14,
    paddingVertical: 10,
  },
  words: { flex: 1, minWidth: 0, gap: 1 },
  name: { ...typography.label, color: colors.foreground },
  detail: { ...typography.caption, color: colors.foregroundMuted },
}));
