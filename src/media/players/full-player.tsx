/*
 * Puts a header with close, share and open buttons above a stage, in a layer over the whole
 * screen. The stage's content comes from the `children` function, which is given the room it may
 * fill and whether the layer has landed. That room is estimated from the window at first and
 * replaced by the measured one after layout. `PlayerLayer` reports its showing to `land`, and its
 * back action closes the player just as the header's button does.
 */
import IconExternalLink from '@tabler/icons-react-native/IconExternalLink';
import IconShare2 from '@tabler/icons-react-native/IconShare2';
import IconX from '@tabler/icons-react-native/IconX';
import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { noteMove } from '@/app-state/place';
import { useLanded } from '@/controls/use-landed';
import { openLink } from '@/foundation/open-link';
import { shareOrTell } from '@/foundation/share-or-tell';
import { spacing } from '@/foundation/theme/tokens';
import { PagerGestureContext, PageShownContext, RowNearContext } from '@/foundation/visibility';
import { PlayerLayer } from '@/platform/player-layer';
import { share } from '@/platform/share';

import { VIEWER_DISC, ViewerDisc } from '../viewer/viewer-disc';

/** The room of the stage, in points. */
export interface PlayerArea {
  width: number;
  height: number;
}

interface HeaderProps {
  title: string;
  site: string;
  /** The address of the medium's own page. */
  page: string;
  onClose: () => void;
}

interface Props extends HeaderProps {
  /** Draws the stage. Before the layer is `presented`, web pages had better wait. */
  children: (area: PlayerArea, presented: boolean) => ReactNode;
}

/**
 * Handed to `useLanded`, whose `landed` reaches the stage as `presented`.
 */
const PRESENTED_MS = 700;

/** What plays, over the whole screen. */
export function FullPlayer({ children, ...header }: Props) {
  // The empty list ties this to the opening of the player, not to its later renders.
  useEffect(noteMove, []);
  const { landed, land } = useLanded(PRESENTED_MS);
  const window = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // Room kept free under the stage. It is the stage's bottom padding and is also taken off both
  // heights below, so the content isn't told of room that the padding uses.
  const clear = bottom + spacing.lg;
  const [laidOut, setLaidOut] = useState<PlayerArea | null>(null);
  // The header's expected height: the top inset, one disc, and a small space above and below it.
  // It has to match the paddings in `FullPlayerHeader`, or the stage changes size after its first
  // layout.
  const heading = top + VIEWER_DISC + 2 * spacing.sm;
  // Lets the children draw at once, before there is a measurement. With a window 800 high, a
  // heading of 100 and 50 kept clear, the first height is 650. The lower limit of 0 keeps a very
  // low window from giving a negative one.
  const area = laidOut ?? { width: window.width, height: Math.max(0, window.height - heading - clear) };

  return (
    <PlayerLayer onShow={land} onBack={header.onClose}>
      <FullPlayerHeader {...header} />
      <View
        onLayout={({ nativeEvent: { layout } }) => {
          // The measured height includes the stage's own padding, so `clear` comes off here too.
          const next = { width: layout.width, height: Math.max(0, layout.height - clear) };
          // Giving back the same object for an unchanged size lets React skip the update. A new
          // object each time would draw the stage again for nothing.
          setLaidOut((now) => (now?.width === next.width && now.height === next.height ? now : next));
        }}
        style={[styles.stage, { paddingBottom: clear }]}
      >
        {/* The row below may have scrolled away, and its page's swipe isn't of this layer. */}
        <RowNearContext value>
          <PageShownContext value>
            <PagerGestureContext value={null}>{children(area, landed)}</PagerGestureContext>
          </PageShownContext>
        </RowNearContext>
      </View>
    </PlayerLayer>
  );
}

function FullPlayerHeader({ title, site, page, onClose }: HeaderProps) {
  const { top, left, right } = useSafeAreaInsets();
  // The side insets keep the buttons clear of a notch when the phone is held sideways.
  const sides = { paddingTop: top + spacing.sm, paddingLeft: left + spacing.lg, paddingRight: right + spacing.lg };
  return (
    <View style={[styles.header, sides]}>
      <ViewerDisc icon={CLOSE} label="Close" onPress={onClose} />
      <View style={styles.words}>
        <Text {...TEXT_SCALE} numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        <Text {...TEXT_SCALE} numberOfLines={1} style={styles.site}>
          {site}
        </Text>
      </View>
      <ViewerDisc icon={SHARE} label="Share" onPress={() => void shareLink(page)} />
      <ViewerDisc icon={OPEN} label={`Open in ${site}`} onPress={() => openLink(page)} />
    </View>
  );
}

/**
 * The page's address goes out as the message itself. The sharing is passed as a function, so that
 * `shareOrTell` is the one to start it.
 */
const shareLink = (message: string) => shareOrTell(() => share({ message }), "Couldn't share the link");

/**
 * These stand below the components that use them, which works because they are read while
 * rendering, after the module has run.
 */
const CLOSE = { sf: 'xmark', fallback: IconX } as const;
const SHARE = { sf: 'square.and.arrow.up', fallback: IconShare2 } as const;
const OPEN = { sf: 'arrow.up.right', fallback: IconExternalLink } as const;
const TEXT_SCALE = { maxFontSizeMultiplier: 1.2 };

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingBottom: spacing.sm },
  words: { flex: 1, minWidth: 0 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: '#ffffff' },
  site: { fontSize: 12.5, lineHeight: 16, color: 'rgba(255, 255, 255, 0.6)' },
  stage: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
