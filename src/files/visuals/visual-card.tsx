import IconArrowsDiagonal from '@tabler/icons-react-native/IconArrowsDiagonal';
import { memo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { Surface } from '@/controls/surface';
import type { IconPair } from '@/foundation/icon';
import { ARRIVE_MS } from '@/foundation/motion';
import { openLink } from '@/foundation/open-link';
import { createThemedStyles } from '@/foundation/theme/theme';
import { useRowNear } from '@/foundation/visibility';
import { dataSourcesLine, type HtmlArtifact } from '@/message/artifacts';

import { useOpenArtifact } from '../artifact-host';
import { CardBorder } from '../card-border';
import { htmlMenu } from '../documents/artifact-menus';
import { rollerLanguage } from '../documents/roller-language';
import { FrameNotice, NOTICE_HEIGHT } from '../frame-notice';
import { GlassMenuButton } from '../glass-menu-button';
import { rollerHeight, rowsFitting } from '../peeks/measures';
import type { BodySource } from '../roller/use-body-tail';
import { threadOnWeb } from '../thread-on-web';
import { UnfoldBox } from '../unfold-box';
import { useFrameBox } from './use-frame-box';
import { useLiveFrame } from './use-live-frame';
import { VisualCover } from './visual-cover';
import { NOTHING_SHOWN, VisualFrame } from './visual-frame';

const FULL_SCREEN: IconPair = { sf: 'arrow.up.left.and.arrow.down.right', fallback: IconArrowsDiagonal };
const ARRIVAL = FadeIn.duration(ARRIVE_MS);
const TEXT_SCALE = 1.3;

interface Props {
  /** Absent while it is being made. */
  artifact?: HtmlArtifact;
  making: boolean;
  title?: string;
  /** What its heights are remembered by. */
  heightKey?: string;
  threadId: string | null;
  /** Its code, while that is being written. */
  source: BodySource | null;
  arriving: boolean;
}

const titleOf = (artifact: Props['artifact'], named: string) => artifact?.title || named.trim() || 'Visual';

const rollHeight = (target: number, rows: number) => Math.min(target, rollerHeight(rows));

/** A visual that runs within the reply. */
export const VisualCard = memo(function VisualCard(props: Props) {
  const { artifact, making, heightKey, threadId, source, arriving, title: named = '' } = props;
  const styles = useStyles();
  const [wasMaking] = useState(making);
  const [entrance] = useState(() => (arriving ? ARRIVAL : undefined));
  const openArtifact = useOpenArtifact();
  const [state, setState] = useState(NOTHING_SHOWN);
  const [everShown, setEverShown] = useState(false);

  const isNear = useRowNear();
  const isReady = artifact !== undefined && !making;
  const bindings = artifact?.bindings?.length ? artifact.bindings : null;
  const runs = isReady && !bindings;
  const hasNotice = bindings !== null || state.notice;
  const { box, onLayout, target, take } = useFrameBox(heightKey, {
    override: hasNotice ? NOTICE_HEIGHT : undefined,
    settled: runs,
  });
  const { isOn, touch } = useLiveFrame(runs, box, state.notice);
  if (!isOn && state !== NOTHING_SHOWN) setState(NOTHING_SHOWN);
  if (state.shown && !everShown) setEverShown(true);

  const covering = !isReady || !(state.shown || hasNotice);
  const isDrawing = wasMaking && !everShown;
  const rows = rowsFitting(target);
  const title = titleOf(artifact, named);
  const open = () => artifact && openArtifact(artifact);

  return (
    <UnfoldBox unfold={arriving}>
      <Animated.View entering={entrance}>
        <Surface>
          <View ref={box} collapsable={false} onLayout={onLayout} style={[styles.box, { height: target }]}>
            {isOn && artifact && (
              <VisualFrame
                artifact={artifact}
                onHeight={take}
                onTouched={touch}
                onState={setState}
                style={[styles.frame, { height: target }]}
              />
            )}
            {bindings && (
              <FrameNotice
                title={dataSourcesLine(bindings)}
                action={
                  threadId === null
                    ? undefined
                    : { label: 'Open on the web', haptic: false, onPress: () => openLink(threadOnWeb(threadId)) }
                }
              />
            )}
            <VisualCover
              covering={covering}
              drawing={isDrawing}
              roll={{
                source: isDrawing ? source : null,
                visible: rows,
                height: rollHeight(target, rows),
                language: rollerLanguage({ kind: 'html', react: artifact?.runtime === 'react' }),
                running: isNear && covering,
              }}
            />
          </View>
          {!bindings && (
            <View style={styles.foot}>
              <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.title}>
                {title}
              </Text>
              <GlassMenuButton
                icon={FULL_SCREEN}
                label={`Open ${title} full screen`}
                onPress={open}
                items={artifact ? htmlMenu(artifact, open, threadId, 'Full screen') : []}
                shown={runs && state.shown && !state.notice}
              />
            </View>
          )}
          <CardBorder />
        </Surface>
      </Animated.View>
    </UnfoldBox>
  );
});

const useStyles = createThemedStyles((colors) => ({
  box: { width: '100%', overflow: 'hidden' },
  frame: { position: 'absolute', top: 0, left: 0, right: 0 },
  // Beneath the visual: any corner of it may hold something, such as the score of a game.
  foot: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 4,
    paddingLeft: 14,
    paddingRight: 6,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.hairline,
  },
  title: { flex: 1, fontSize: 12.5, lineHeight: 16, color: colors.foregroundMuted },
}));
