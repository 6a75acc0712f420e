/*
 * Shows up to three figures of a reply, of which only as many appear as fit the width left in the
 * row. The figures and the terms from context go through readStats, and the kinds that came out
 * with a text are laid out twice. An unseen copy reports the width of each kind, the visible row
 * reports its own, and countFitting turns both into the number to show. Both widths arrive through
 * layout events, so the row starts out empty and fills once they are known.
 */
import IconChartPie from '@tabler/icons-react-native/IconChartPie';
import IconClock from '@tabler/icons-react-native/IconClock';
import IconCpu from '@tabler/icons-react-native/IconCpu';
import { memo, useContext, useState } from 'react';
import { Text, View } from 'react-native';

import { Fading } from '@/controls/fading';
import { Icon, type IconPair } from '@/foundation/icon';
import { ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { saidAs } from '@/platform/said-as';

import { countFitting, GAP } from './fitting';
import { readStats, statsLabel, type ReplyFigures, type ReplyStats } from './reply-stats';
import { StatsTermsContext } from './stats-terms';

/** From the most telling on: where room is short, the last go first. */
const KINDS = ['tokens', 'duration', 'share'] as const satisfies (keyof ReplyStats)[];
type Kind = (typeof KINDS)[number];

const GLYPHS: Readonly<Record<Kind, IconPair>> = {
  tokens: { sf: 'cpu', fallback: IconCpu },
  duration: { sf: 'clock', fallback: IconClock },
  share: { sf: 'chart.pie', fallback: IconChartPie },
};

const COMING_IN = { duration: 420, easing: ease };
const STEP_MS = 90;

/** What a reply took, as much of it as there is room for at the end of its row of actions. */
export const StatsLine = memo(function StatsLine({ outputTokens, durationMs, usageCost }: ReplyFigures) {
  const styles = useStyles();
  const terms = useContext(StatsTermsContext);
  const isReduced = useReducedMotion();
  // Without terms there are no stats, so the component ends up drawing nothing at all.
  const stats = terms ? readStats({ outputTokens, durationMs, usageCost }, terms) : {};
  const kinds = KINDS.filter((kind) => stats[kind]);
  // Kept from the first render and never updated. What was there when the row was mounted stands
  // still, and only a kind that came later fades in.
  const [first] = useState(kinds);
  // Zero until the row is laid out, and in a room of zero countFitting shows nothing.
  const [room, setRoom] = useState(0);
  // A kind has no width until its unseen copy is laid out. The updater gives back the same object
  // when a width is unchanged, which spares a render.
  const [widths, setWidths] = useState<Partial<Record<Kind, number>>>({});
  // This return has to stay below the hooks, as a reply can gain its first stat between two
  // renders and hooks must run in the same order each time.
  if (kinds.length === 0) return null;

  const shown = kinds.slice(
    0,
    countFitting(
      kinds.map((kind) => widths[kind]),
      room,
    ),
  );
  // The place in this list sets the delay. If only tokens were there at first, duration starts
  // after 0 ms and share after 90 ms.
  const arriving = shown.filter((kind) => !first.includes(kind));
  return (
    <View
      {...saidAs(statsLabel(stats))}
      onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}
      style={styles.room}
    >
      {shown.map((kind) => (
        <Fading
          key={kind}
          to={1}
          timing={COMING_IN}
          delay={STEP_MS * arriving.indexOf(kind)}
          still={isReduced || first.includes(kind)}
        >
          <Stat kind={kind} text={stats[kind]} />
        </Fading>
      ))}
      <View aria-hidden style={styles.measure}>
        {kinds.map((kind) => (
          <View
            key={kind}
            onLayout={({ nativeEvent: { layout } }) =>
              setWidths((known) => (known[kind] === layout.width ? known : { ...known, [kind]: layout.width }))
            }
          >
            <Stat kind={kind} text={stats[kind]} />
          </View>
        ))}
      </View>
    </View>
  );
});

/**
 * Drawn by both the visible row and the unseen copy, so that a measured width is the width that
 * will be shown. A change of looks made for just one of the two would break the fitting.
 */
function Stat({ kind, text }: { kind: Kind; text?: string }) {
  const styles = useStyles();
  return (
    <View style={styles.stat}>
      <Icon {...GLYPHS[kind]} size={12} ink="foregroundMuted" />
      <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={styles.words}>
        {kind === 'tokens' ? `${text} tokens` : text}
      </Text>
    </View>
  );
}

/**
 * The room gets its width from flex and not from its contents, so showing one more stat does not
 * change the room that was measured.
 */
const useStyles = createThemedStyles((colors) => ({
  room: {
    flex: 1,
    minWidth: 0,
    marginLeft: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: GAP,
    overflow: 'hidden',
  },
  /** Wide enough for all of them, and never seen. */
  measure: {
    position: 'absolute',
    top: 0,
    left: 0,
    width: 2000,
    flexDirection: 'row',
    opacity: 0,
    pointerEvents: 'none',
  },
  stat: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  words: { ...typography.caption, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
}));
