/*
 * Shows a chart in a card with a button that turns it over into a table, and a sketch in its place
 * until there is something to show. One value, `spec`, decides between the two: the header, the
 * button and the body all follow it. Whether the card began without a chart is remembered from the
 * first render, and decides if the chart fades in under a leaving cover or simply stands there.
 * The height of the chart's face is measured while it shows and handed to the table.
 */
import IconChartBar from '@tabler/icons-react-native/IconChartBar';
import IconTable from '@tabler/icons-react-native/IconTable';
import { memo, useRef, useState } from 'react';
import { Text, View } from 'react-native';

import { CardHeader, COVER_FADE_MS, COVER_LEAVE_MS } from '@/controls/card-header';
import { Fading } from '@/controls/fading';
import { IconButton } from '@/controls/icon-button';
import { Surface } from '@/controls/surface';
import { useLingering } from '@/controls/use-lingering';
import type { IconPair } from '@/foundation/icon';
import { ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { isRenderableChart, type ChartSpec } from '@/message/readers/chart';

import { chartGround, chartInks } from './chart-colors';
import { ChartMaking } from './chart-making';
import { PLOT_HEIGHT } from './chart-model';
import { ChartNotes } from './chart-notes';
import { ChartStage } from './chart-stage';
import { ChartTable } from './chart-table';

const HEADER: IconPair = { sf: 'chart.bar.fill', fallback: IconChartBar };
const TO_TABLE: IconPair = { sf: 'tablecells', fallback: IconTable };
const TO_CHART: IconPair = { sf: 'chart.bar', fallback: IconChartBar };

/**
 * Shared by the button and the body, so that both come in together.
 */
const COMING_IN = { duration: COVER_FADE_MS, easing: ease };

interface ChartCardProps {
  chart: ChartSpec | null | undefined;
  /** The chart is still being made. */
  pending?: boolean;
  /** The card lies on another surface. */
  inset?: boolean;
}

/** A chart that turns over into the table of its numbers, and a sketch of one while it is being made. */
export const ChartCard = memo(function ChartCard({ chart, pending = false, inset = false }: ChartCardProps) {
  const styles = useStyles();
  const { colors, scheme, pictured } = useTheme();
  const isReduced = useReducedMotion();
  // A pending, an absent and an unrenderable chart all give null, and the card treats them alike.
  const spec = !pending && chart && isRenderableChart(chart) ? chart : null;
  // State without a setter: the value of the first render is kept for the card's life. A card
  // mounted with its chart ready therefore skips the cover and the fades, and its chart isn't
  // drawn in until it has been turned over.
  const [startedBare] = useState(!spec);
  // Turns false some time after the chart has arrived, so the cover stays mounted while it fades
  // out over the chart.
  const isCovered = useLingering(startedBare && !spec, COVER_LEAVE_MS);
  // Turning back mounts a new `ChartStage`, and from then on it is told to draw itself in, even on
  // a card that started with its chart.
  const [wasTurned, setWasTurned] = useState(false);
  /** None while the chart itself shows. */
  const [tableHeight, setTableHeight] = useState<number | null>(null);
  // A ref, because a new measurement needs no render. It is read when the card turns over, and
  // then holds the last height of the chart without subtitle and notes.
  const faceHeight = useRef(0);

  const turnOver = () => {
    // One state holds both which side shows and how tall the table is. A face of 260 gives a table
    // of 260, so the card keeps its height. Before the first layout the ref is 0, and
    // `PLOT_HEIGHT` is taken instead.
    setTableHeight(tableHeight === null ? faceHeight.current || PLOT_HEIGHT : null);
    setWasTurned(true);
  };
  const isTable = tableHeight !== null;

  return (
    <Surface inset={inset} style={styles.card}>
      <CardHeader icon={HEADER} title={spec?.title ?? 'Plotting…'} busy={!spec} ground={inset ? 'hover' : 'surface'}>
        {spec && (
          <Fading to={1} timing={COMING_IN} still={!startedBare || isReduced}>
            <IconButton
              icon={isTable ? TO_CHART : TO_TABLE}
              label={isTable ? 'Show chart' : 'Show table'}
              onPress={turnOver}
            />
          </Fading>
        )}
      </CardHeader>
      <View style={styles.body}>
        {spec ? (
          // Without a wallpaper the cover hides it at first.
          <Fading to={1} timing={COMING_IN} still={!startedBare || isReduced || !pictured}>
            {spec.subtitle && <Text style={styles.subtitle}>{spec.subtitle}</Text>}
            {isTable ? (
              <ChartTable spec={spec} height={tableHeight} />
            ) : (
              <View onLayout={({ nativeEvent }) => (faceHeight.current = nativeEvent.layout.height)}>
                <ChartStage spec={spec} draw={startedBare || wasTurned} inset={inset} />
              </View>
            )}
            <ChartNotes source={spec.source} integration={spec.binding?.integration} />
          </Fading>
        ) : (
          <View style={styles.standing} />
        )}
        {isCovered && (
          <ChartMaking
            leaving={spec !== null}
            ground={pictured ? undefined : chartGround(scheme, inset)}
            rule={chartInks(scheme).grid}
            muted={colors.foregroundMuted}
          />
        )}
      </View>
    </Surface>
  );
});

/**
 * `standing` keeps the room that the cover, lying absolutely over the body, doesn't take up
 * itself. The body's padding equals the cover's padding of 12, so the sketch lies where the plot
 * will be; change them together.
 */
const useStyles = createThemedStyles((colors) => ({
  // Beside others it ends where they do.
  card: { flexGrow: 1 },
  body: { padding: 12 },
  subtitle: { marginBottom: 12, fontSize: 12.5, lineHeight: 18, color: colors.foregroundMuted },
  standing: { height: PLOT_HEIGHT },
}));
