/*
 * Draws what stands above the item in front: a bar with the close button at one end and the
 * actions at the other, then the name and a line of detail. It takes no decisions about the item.
 * A handler that is null leaves its button out, and the flags it is given only swap icons. The one
 * state kept here is whether the menu is open.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconCircleArrowDown from '@tabler/icons-react-native/IconCircleArrowDown';
import IconDots from '@tabler/icons-react-native/IconDots';
import IconLink from '@tabler/icons-react-native/IconLink';
import IconMessageCircle from '@tabler/icons-react-native/IconMessageCircle';
import IconShare2 from '@tabler/icons-react-native/IconShare2';
import IconStar from '@tabler/icons-react-native/IconStar';
import IconStarFilled from '@tabler/icons-react-native/IconStarFilled';
import IconX from '@tabler/icons-react-native/IconX';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { GlassButton } from '@/controls/glass-button';
import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { MiddleText } from '@/platform/middle-text';

import type { LibraryItem } from '../item';

interface Props {
  item: LibraryItem;
  detail: string;
  onClose: () => void;
  /** These are null where there is nothing to open, or nothing to share. */
  onOpenChat: (() => void) | null;
  onCopyLink: (() => void) | null;
  onShare: (() => void) | null;
  /**
   * Serves both adding and removing; the caller works out which from the item's present state.
   */
  onFavorite: () => void;
  /** The link is on the clipboard. */
  copied: boolean;
  /** A file is on its way to the share sheet. */
  fetching: boolean;
  /**
   * The rows are made by the caller; here they are only handed on to the sheet.
   */
  menu: readonly MenuItem[];
}

export function ViewerHeader(props: Props) {
  // Close, star and menu are drawn for each item, while chat, link and share depend on their
  // handlers. The star changes its label along with its icon, but copying and fetching change the
  // icon alone, so those buttons keep one name for screen readers.
  const { item, detail, onClose, onOpenChat, onCopyLink, onShare, onFavorite, copied, fetching, menu } = props;
  const styles = useStyles();
  // The inset keeps the buttons below the status bar, with 4 more as a gap.
  const { top } = useSafeAreaInsets();
  const { name, favorite } = item;
  return (
    <View style={[styles.header, { paddingTop: top + 4 }]}>
      <View style={styles.bar}>
        <GlassButton icon={CLOSE} label="Close" haptic={false} onPress={onClose} />
        <View style={styles.buttons}>
          {onOpenChat && <GlassButton icon={CHAT} label="Open chat" onPress={onOpenChat} />}
          <GlassButton
            icon={favorite ? STARRED : STAR}
            label={favorite ? 'Remove from favorites' : 'Add to favorites'}
            onPress={onFavorite}
          />
          {onCopyLink && <GlassButton icon={copied ? COPIED : LINK} label="Copy link" haptic={false} onPress={onCopyLink} />}
          {onShare && <GlassButton icon={fetching ? FETCHING : SHARE} label="Share" haptic={false} onPress={onShare} />}
          <GlassMenu label={`More for ${name}`} title={name} items={menu} />
        </View>
      </View>
      <View>
        <MiddleText role="heading" style={styles.name}>
          {name}
        </MiddleText>
        <Text numberOfLines={1} style={styles.detail}>
          {detail}
        </Text>
      </View>
    </View>
  );
}

/** A round button that opens a menu. */
function GlassMenu({ label, title, items }: { label: string; title: string; items: readonly MenuItem[] }) {
  // The sheet is mounted only while this is true, so it starts anew at each opening. It goes away
  // only when it calls `onClose`.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <GlassButton icon={MORE} label={label} haptic={false} onPress={() => setIsOpen(true)} />
      {isOpen && <MenuSheet title={title} items={items} onClose={() => setIsOpen(false)} />}
    </>
  );
}

/**
 * Each icon pairs the name of a system symbol with a Tabler icon to fall back on. They live
 * outside the components, so that a button gets the same object on each render, and may stand
 * below them because they are read only when something is drawn.
 */
const CLOSE = { sf: 'xmark', fallback: IconX } as const;
const CHAT = { sf: 'bubble.left', fallback: IconMessageCircle } as const;
const STAR = { sf: 'star', fallback: IconStar } as const;
/**
 * Takes the place of the outlined star while the item is a favorite.
 */
const STARRED = { sf: 'star.fill', fallback: IconStarFilled } as const;
const LINK = { sf: 'link', fallback: IconLink } as const;
/**
 * Stands in for the link icon as long as `copied` is true.
 */
const COPIED = { sf: 'checkmark', fallback: IconCheck } as const;
const SHARE = { sf: 'square.and.arrow.up', fallback: IconShare2 } as const;
/**
 * Stands in for the share icon while a file is being fetched. The button can still be pressed
 * then, as nothing here disables it.
 */
const FETCHING = { sf: 'arrow.down.circle', fallback: IconCircleArrowDown } as const;
const MORE = { sf: 'ellipsis', fallback: IconDots } as const;

/**
 * With two children in the bar, `space-between` puts the close button at one edge and the group of
 * actions at the other.
 */
const useStyles = createThemedStyles((colors) => ({
  header: { paddingHorizontal: 16, paddingBottom: 8, gap: 8 },
  bar: { flexDirection: 'row', justifyContent: 'space-between' },
  buttons: { flexDirection: 'row', gap: 8 },
  name: { ...typography.headline, color: colors.foreground },
  detail: { ...typography.footnote, color: colors.foregroundMuted },
}));
