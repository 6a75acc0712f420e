/*
 * Lays out a sound file's cover, words, timeline and buttons in one centred column. It keeps no
 * state of its own: the clock, the failure and the loading come in through `controls`, and the
 * buttons and the timeline call back into the same object. The cover is the part that gives way
 * when the stage is low.
 */
import IconRewindBackward15 from '@tabler/icons-react-native/IconRewindBackward15';
import IconRewindForward15 from '@tabler/icons-react-native/IconRewindForward15';
import { StyleSheet, Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { Icon } from '@/foundation/icon';
import { spacing } from '@/foundation/theme/tokens';

import { ViewerDisc } from '../viewer/viewer-disc';
import { CANT_PLAY, WAVEFORM } from './audio-card';
import type { AudioControls } from './audio-controls';
import { AudioTimeline } from './audio-timeline';
import type { PlayerArea } from './full-player';
import { PlayButton } from './play-button';

/**
 * In seconds. The icons and the spoken labels below name the same number as fixed text, so they
 * have to change along with it.
 */
const SKIP = 15;
const BACK = { sf: 'gobackward.15', fallback: IconRewindBackward15 } as const;
const FORWARD = { sf: 'goforward.15', fallback: IconRewindForward15 } as const;

const FAINT = 'rgba(255, 255, 255, 0.6)';
/**
 * Colours for a dark stage whatever the app's theme; `AudioTimeline` takes them as its inks.
 */
const INKS = { rail: 'rgba(255, 255, 255, 0.22)', fill: '#ffffff', thumb: '#ffffff', words: FAINT };
const TEXT_SCALE = { maxFontSizeMultiplier: 1.3 };

/**
 * The widest the column gets, in points. A narrower stage sets the width itself.
 */
const COLUMN = 480;
/**
 * The longest side of the square cover, in points.
 */
const COVER = 240;
/** What stands below the cover. */
const REST = 260;

interface Props {
  area: PlayerArea;
  title: string;
  detail: string;
  /**
   * Owned by the caller, so playback doesn't depend on this view keeping anything.
   */
  controls: AudioControls;
}

/** A sound file on the stage of the player over the whole screen. */
export function FullAudioFile({ area, title, detail, controls }: Props) {
  const { clock, bar, failed, loading, toggle, seek, skip } = controls;
  // A failure is announced as well as shown, where it takes the place of the detail line.
  useAnnounced(failed ? CANT_PLAY : undefined, 'urgent');
  // The cover takes what the width and the height leave, up to its longest side. On a wide enough
  // stage, a height of 400 gives 400 − 260 = 140 and a height of 700 gives the full 240. At 260 or
  // less the side is 0 and the cover isn't drawn, which leaves the room to the controls.
  const side = Math.max(0, Math.min(COVER, area.width - 2 * spacing.xxl, area.height - REST));
  return (
    <View style={[styles.column, { width: Math.min(area.width, COLUMN) }]}>
      {side > 0 && (
        <View style={[styles.cover, { width: side, height: side }]}>
          <Icon {...WAVEFORM} size={Math.round(side / 4)} color={FAINT} />
        </View>
      )}
      <View style={styles.words}>
        <Text {...TEXT_SCALE} numberOfLines={2} style={styles.title}>
          {title}
        </Text>
        <Text {...TEXT_SCALE} numberOfLines={1} style={styles.detail}>
          {failed ? CANT_PLAY : detail}
        </Text>
      </View>
      <AudioTimeline clock={clock} bar={bar} layout="stacked" inks={INKS} onSeek={seek} />
      <View style={styles.buttons}>
        <ViewerDisc icon={BACK} label="Back 15 seconds" onPress={() => skip(-SKIP)} />
        <PlayButton playing={clock.playing} loading={loading} size={64} fill="#ffffff" ink="#000000" onPress={toggle} />
        <ViewerDisc icon={FORWARD} label="Forward 15 seconds" onPress={() => skip(SKIP)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', gap: 24, paddingHorizontal: spacing.xl },
  cover: {
    borderRadius: 16,
    borderCurve: 'continuous',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255, 255, 255, 0.08)',
  },
  words: { alignSelf: 'stretch' },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '600', color: '#ffffff', textAlign: 'center' },
  detail: { fontSize: 15, lineHeight: 20, color: FAINT, textAlign: 'center' },
  buttons: { flexDirection: 'row', alignItems: 'center', gap: 32 },
});
