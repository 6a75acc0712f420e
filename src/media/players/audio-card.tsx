/*
 * Draws a sound file as a card, with cover, title and detail above and play button and timeline
 * below. It keeps no playback state: the clock, the bar and the flags come in through the
 * controls, and presses go back out through toggle and seek. A failure changes the words but
 * leaves the play button in place, because toggle then loads the file anew.
 */
import IconArrowsDiagonal from '@tabler/icons-react-native/IconArrowsDiagonal';
import IconWaveSine from '@tabler/icons-react-native/IconWaveSine';
import { Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { IconButton } from '@/controls/icon-button';
import { Icon } from '@/foundation/icon';
import { withAlpha } from '@/foundation/theme/palettes';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';

import type { AudioControls } from './audio-controls';
import { AudioTimeline } from './audio-timeline';
import { PlayButton } from './play-button';

export const EXPAND = { sf: 'arrow.up.left.and.arrow.down.right', fallback: IconArrowsDiagonal } as const;
export const WAVEFORM = { sf: 'waveform', fallback: IconWaveSine } as const;
export const CANT_PLAY = 'Couldn’t play this file';

/**
 * Text grows with the phone's font setting, but by no more than 1.3 times: a title of 15 ends at
 * 19.5.
 */
const TEXT_SCALE = { maxFontSizeMultiplier: 1.3 };

interface Props {
  /**
   * Also names the play button, which is read out as “Play one.mp3” for a file of that title.
   */
  title: string;
  /**
   * Gives way to CANT_PLAY once the file has failed.
   */
  detail: string;
  controls: AudioControls;
  /** Opens the player over the whole screen. */
  onExpand?: () => void;
}

/** A sound file in a reply. */
export function AudioCard({ title, detail, controls, onExpand }: Props) {
  const styles = useStyles();
  const { foreground, foregroundMuted, primary, primaryForeground } = useColors();
  const inks = {
    rail: withAlpha(foreground, 0.14),
    fill: foreground,
    thumb: foreground,
    words: foregroundMuted,
  };
  const { clock, bar, failed, loading, toggle, seek } = controls;
  // The changed line of detail can only be seen, so the failure is announced as well. Undefined
  // means that there is nothing to say.
  useAnnounced(failed ? CANT_PLAY : undefined, 'urgent');
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <View style={styles.cover}>
          <Icon {...WAVEFORM} size={22} ink="foregroundMuted" />
        </View>
        <View style={styles.words}>
          <Text {...TEXT_SCALE} numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          <Text {...TEXT_SCALE} numberOfLines={1} style={styles.detail}>
            {failed ? CANT_PLAY : detail}
          </Text>
        </View>
        {onExpand && <IconButton icon={EXPAND} label="Open the player" size={15} onPress={onExpand} />}
      </View>
      <View style={styles.foot}>
        <PlayButton
          medium={title}
          playing={clock.playing}
          loading={loading}
          size={36}
          fill={primary}
          ink={primaryForeground}
          onPress={toggle}
        />
        <AudioTimeline clock={clock} bar={bar} layout="row" inks={inks} onSeek={seek} />
      </View>
    </View>
  );
}

/**
 * The head is at least as high as the cover, 48. With minWidth 0 the words may shrink, so a long
 * title is cut to its one line instead of pushing the expand button out of the card.
 */
const useStyles = createThemedStyles((colors) => ({
  card: { width: '100%', maxWidth: 560, padding: 12, gap: 10, borderRadius: 12, backgroundColor: colors.surface },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 48 },
  cover: {
    width: 48,
    height: 48,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.hover,
  },
  words: { flex: 1, minWidth: 0 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '500', color: colors.foreground },
  detail: { fontSize: 12.5, lineHeight: 17, color: colors.foregroundMuted },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 12 },
}));
