/*
 * Shows an artifact from its writing to its finished state in one card. The caller's flags for
 * rolling and landed, together with the kind of ending, give a readiness that useSettle turns into
 * a stage; the stage then decides whether the roller still gets its source and whether the page
 * fade shows. A preview is mounted beneath the roller as soon as the thing has landed, and has to
 * report back before the card counts as ready. Opening and the menu are held back until the text
 * is finished.
 */
import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import { useState, type ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { LayoutAnimationConfig } from 'react-native-reanimated';

import { Fading } from '@/controls/fading';
import type { SceneKind } from '@/controls/making-scenes';
import type { MenuItem } from '@/controls/menu/menu-row';
import { OPEN_CARD_MAX_WIDTH } from '@/controls/open-card';
import { Surface } from '@/controls/surface';
import type { IconPair } from '@/foundation/icon';
import { ARRIVE_MS, ease } from '@/foundation/motion';
import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';
import { useRowNear } from '@/foundation/visibility';

import { CardBorder } from '../card-border';
import { GlassMenuButton } from '../glass-menu-button';
import type { PeekBlock } from '../peeks/document-peek';
import { rowsFitting } from '../peeks/measures';
import { PageFade } from '../peeks/page-fade';
import { LiveRoller } from '../roller/live-roller';
import { documentRows, sourceRows } from '../roller/roller-rows';
import type { BodySource } from '../roller/use-body-tail';
import { useSettle } from '../roller/use-settle';
import { UnfoldBox } from '../unfold-box';
import { CardMenu } from './card-menu';
import { TileBar } from './tile-bar';

const WINDOW_HEIGHT = 200;
const ROWS = rowsFitting(WINDOW_HEIGHT);
const LONG_PRESS_MS = 440;
const ARRIVAL = { duration: ARRIVE_MS, easing: ease };
const OPEN = { sf: 'arrow.up.right', fallback: IconArrowUpRight } as const;
/**
 * One shared empty list, so that a missing menu is the same array on every render.
 */
const NO_ITEMS: readonly MenuItem[] = [];

interface Props {
  icon: IconPair;
  title: string;
  detail?: string;
  /** Given while the thing is being made, such as "Writing…". */
  busyLine?: string;
  scene?: SceneKind;
  /** The text is still being written and rolls through the window. */
  rolling: boolean;
  /**
   * Null where there is no text to roll, as for a delivered page; the roller then gets neither
   * kind nor id.
   */
  source: BodySource | null;
  /** The finished thing is loaded and no longer written. */
  landed: boolean;
  /** What the window shows in the end: a peek, or the face of `under`, which for "preview" must first say that it is ready. */
  ending: 'peek' | 'tile' | 'preview';
  /**
   * Counts only for the "peek" ending, where leaving it undefined holds back readiness.
   */
  peek?: readonly PeekBlock[];
  /**
   * Called once the thing has landed, and not for "peek". The first argument is true while rolled
   * text is waiting to go or leaving, and false when the card appears already finished.
   */
  under?: (arrivesAfterRoll: boolean, onReady: () => void) => ReactNode;
  /** Of the lines that roll. */
  language?: string;
  /** The tile came while its reply did. */
  arriving: boolean;
  /**
   * Without it the card is disabled and has no corner button.
   */
  onOpen?: () => void;
  menu?: readonly MenuItem[];
}

/** A card for something that a reply writes: its last lines roll by, and give way to what it has become. */
export function ArtifactTile(props: Props) {
  // The busy line and scene are not taken from the props here, because those names stand for the
  // possibly held values further down.
  const { icon, title, detail, rolling, source, landed, ending, peek, under, language, arriving, onOpen, menu = NO_ITEMS } = props;
  const styles = useStyles();
  const isNear = useRowNear();
  const [isPreviewed, setPreviewed] = useState(false);
  // Kept in state so that the preview gets the same callback on every render. Nothing sets the
  // flag back, so a preview stays ready as long as the tile is mounted.
  const [onReady] = useState(() => () => setPreviewed(true));
  // Fixed at the first render: true if the tile was mounted while the thing was still being made,
  // even after the busy line has gone.
  const [settles] = useState(props.busyLine !== undefined);

  // After landing, "tile" is ready at once, "peek" when its blocks exist, and "preview" when
  // onReady has been called.
  const isReady = landed && (ending === 'tile' || (ending === 'peek' ? peek !== undefined : isPreviewed));
  const stage = useSettle(rolling, isReady);
  /** The text is finished, but what takes its place is not. */
  const isAfterRoll = stage === 'roll' && landed && !rolling;

  const [last, setLast] = useState({ busyLine: props.busyLine, scene: props.scene });
  // Setting state during render makes React render again at once. The comparison is what stops
  // that: on the second pass both values match.
  if (props.busyLine !== undefined && (props.busyLine !== last.busyLine || props.scene !== last.scene)) {
    setLast({ busyLine: props.busyLine, scene: props.scene });
  }
  // Bridges the gap between the last written line and its replacement: a card that said "Writing…"
  // keeps saying so until the roll ends, instead of switching to its detail too early.
  const { busyLine, scene } = isAfterRoll && props.busyLine === undefined ? last : props;

  // Governs the press, the long-press menu and the corner button alike, so none of them acts on
  // half-written text.
  const answers = landed && !rolling;
  const { handlers, scaleStyle } = usePress({ scaleTo: 0.985, haptic: false });
  const line = busyLine ?? detail;

  return (
    <LayoutAnimationConfig skipExiting>
      <View style={styles.box}>
        <UnfoldBox
          unfold={arriving}
          overlay={
            onOpen && (
              <View style={styles.corner}>
                <GlassMenuButton icon={OPEN} label={`Open ${title}`} onPress={onOpen} items={menu} title={title} shown={answers} />
              </View>
            )
          }
        >
          <Fading to={1} timing={ARRIVAL} still={!arriving}>
            <CardMenu items={menu} enabled={answers}>
              {(asks) => (
                <Animated.View style={scaleStyle}>
                  <Pressable
                    {...handlers}
                    role="button"
                    aria-label={line ? `${title}, ${line}` : title}
                    aria-disabled={!onOpen || !answers}
                    disabled={!onOpen || !answers}
                    delayLongPress={LONG_PRESS_MS}
                    onPress={onOpen}
                    {...asks}
                  >
                    <Surface>
                      <View style={styles.window}>
                        {ending !== 'peek' && landed && (
                          <View style={StyleSheet.absoluteFill}>{under?.(stage === 'leave' || isAfterRoll, onReady)}</View>
                        )}
                        <LiveRoller
                          sourceKind={stage === 'roll' ? source?.kind : undefined}
                          sourceId={stage === 'roll' ? source?.id : undefined}
                          expand={ending === 'peek' ? documentRows : sourceRows}
                          running={isNear}
                          visible={ROWS}
                          height={WINDOW_HEIGHT}
                          stage={stage}
                          language={language}
                          peek={ending === 'peek' ? peek : undefined}
                        />
                        {ending === 'peek' && <PageFade shown={stage !== 'roll'} ground="background" />}
                      </View>
                      <View style={styles.rule} />
                      <TileBar icon={icon} title={title} detail={detail} busyLine={busyLine} scene={scene} settles={settles} />
                      <CardBorder />
                    </Surface>
                  </Pressable>
                </Animated.View>
              )}
            </CardMenu>
          </Fading>
        </UnfoldBox>
      </View>
    </LayoutAnimationConfig>
  );
}

/**
 * The window has a fixed height and clips what it holds, so the card doesn't jump when the rolling
 * lines give way to a peek or preview.
 */
const useStyles = createThemedStyles((colors) => ({
  box: { width: '100%', maxWidth: OPEN_CARD_MAX_WIDTH },
  corner: { position: 'absolute', top: 10, right: 10 },
  window: { height: WINDOW_HEIGHT, overflow: 'hidden', backgroundColor: colors.background },
  rule: { height: 2 * StyleSheet.hairlineWidth, backgroundColor: colors.hairline },
}));
