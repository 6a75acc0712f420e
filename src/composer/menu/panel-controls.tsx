/*
 * Places the floating controls over whichever panel is chosen and passes their presses on.
 * PanelControls follows the panel's rectangle through usePanelPlaceStyle and picks the controls by
 * panel: a search bar and slider for models, Done for photos, a flip button for the camera. Two
 * gates decide what can be reached: the whole layer needs up, and the row at the foot also needs
 * the search to be without focus. Their appearance follows controlsShown, except for the search
 * bar, which has barShown.
 */
import IconArrowsDiagonal from '@tabler/icons-react-native/IconArrowsDiagonal';
import IconCameraRotate from '@tabler/icons-react-native/IconCameraRotate';
import IconChevronLeft from '@tabler/icons-react-native/IconChevronLeft';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { useDerivedValue, withSpring } from 'react-native-reanimated';

import { usePaidPlan } from '@/billing/use-billing';
import { Icon } from '@/foundation/icon';
import { spring } from '@/foundation/motion';
import { useTheme } from '@/foundation/theme/theme';
import type { ModelChoice } from '@/models/model-choice';
import { ReachableView } from '@/platform/reachable-view';

import { GlassBar, PanelButton } from './glass-controls';
import { CONTROL, FOOT_GAP, FOOT_INSET, footInsets, OVER_PICTURE_INK, SHUTTER, SLIDER_BAR } from './measures';
import type { MenuPanel } from './menu-life';
import { ModelSearchField, type SearchField } from './model-search-field';
import { ThinkingSlider } from './thinking-slider';
import { usePanelPlaceStyle, type MenuMotion } from './use-menu-motion';

interface Props {
  panel: MenuPanel;
  /**
   * The search bar has a value of its own, so it can come and go apart from the row at the foot.
   */
  motion: Pick<MenuMotion, 'panelRect' | 'controlsShown' | 'barShown'>;
  /** The menu is open, and the panel is up. */
  up: boolean;
  /**
   * Its focused flag also puts the row at the foot out of reach while somebody types.
   */
  search: SearchField;
  /**
   * The slider is drawn only with two or more levels, since one leaves nothing to set.
   */
  choice: ModelChoice;
  /** Some of the message's pictures were picked in the photos panel. */
  photosPicked: boolean;
  /**
   * Offered on all three panels, at the row's left end.
   */
  onBack: () => void;
  onDone: () => void;
  /**
   * This and onFullCamera share the button in the top corner; the panel decides which one is
   * called.
   */
  onAllPhotos: () => void;
  onFullCamera: () => void;
  onFlipCamera: () => void;
}

/**
 * The tallest control of each panel sets its row's height. A new kind of panel needs an entry
 * here.
 */
const ROW_HEIGHTS = { model: SLIDER_BAR, photos: CONTROL, camera: SHUTTER };
/**
 * Rounded to whole points: a CONTROL of 46 would give 80.5, and so 81.
 */
const DONE_WIDTH = Math.round(CONTROL * 1.75);

/** What floats over a panel: a row of controls at its foot, and a search bar or a button at its top. */
export function PanelControls(props: Props) {
  const { panel, motion, up, search, choice, photosPicked } = props;
  const { colors, scheme: ofTheme } = useTheme();
  const place = usePanelPlaceStyle(motion);
  const shown = motion.controlsShown;
  // On pictures the theme tells nothing about what can be read.
  const [scheme, ink] = panel === 'camera' ? (['dark', OVER_PICTURE_INK] as const) : [ofTheme, colors.foreground];
  const height = ROW_HEIGHTS[panel];
  // These insets count from the panel's edge, but the panel already pads by FOOT_INSET, so the
  // margins below take that off. With a side of 20 and a FOOT_INSET of 12 the margin is 8, and the
  // row still ends up 20 from the edge.
  const { side, bottom } = footInsets(height);
  // Spread into each glass control, so that they share one scheme and appear together.
  const look = { shown, scheme };

  return (
    <ReachableView isReachable={up} style={StyleSheet.absoluteFill}>
      <Animated.View pointerEvents="box-none" style={[styles.panel, place]}>
        {panel === 'model' && <PlanSearchBar shown={motion.barShown} field={search} />}
        <ReachableView
          isReachable={!search.focused}
          style={[styles.row, { height, marginHorizontal: side - FOOT_INSET, marginBottom: bottom - FOOT_INSET }]}
        >
          <PanelButton {...look} label="Back" onPress={props.onBack}>
            <Icon sf="chevron.left" fallback={IconChevronLeft} size={19} weight="semibold" color={ink} />
          </PanelButton>
          {panel === 'model' && choice.levels.length > 1 && (
            <GlassBar {...look} height={SLIDER_BAR} style={styles.bar}>
              <ThinkingSlider choice={choice} />
            </GlassBar>
          )}
          {panel === 'photos' && <DoneButton {...look} isOffered={photosPicked} onPress={props.onDone} />}
          {panel === 'camera' && (
            <PanelButton {...look} label="Flip camera" onPress={props.onFlipCamera}>
              <Icon
                sf="arrow.triangle.2.circlepath"
                fallback={IconCameraRotate}
                size={18}
                weight="medium"
                color={ink}
              />
            </PanelButton>
          )}
        </ReachableView>
        {panel !== 'model' && (
          <View style={styles.corner}>
            <PanelButton
              {...look}
              label={panel === 'photos' ? 'All Photos' : 'Open Camera'}
              onPress={panel === 'photos' ? props.onAllPhotos : props.onFullCamera}
            >
              <Icon
                sf="arrow.up.left.and.arrow.down.right"
                fallback={IconArrowsDiagonal}
                size={16}
                weight="semibold"
                color={ink}
              />
            </PanelButton>
          </View>
        )}
      </Animated.View>
    </ReachableView>
  );
}

/**
 * Taken from PanelButton's own props, so the types can't drift apart.
 */
type Look = Pick<Parameters<typeof PanelButton>[0], 'shown' | 'scheme'>;

/** Comes with the first picked photo and goes with the last. */
function DoneButton({ shown, scheme, isOffered, onPress }: Look & { isOffered: boolean; onPress: () => void }) {
  const { colors } = useTheme();
  // The button stays mounted at 0, which lets it spring away after the last photo is dropped
  // instead of vanishing.
  const target = isOffered ? 1 : 0;
  const offered = useDerivedValue(() => withSpring(target, spring.pop));
  // The smaller value wins. With photos picked but the controls at 0.3, Done is at 0.3 like its
  // neighbours; with none picked it settles at 0, however far the others are shown.
  const both = useDerivedValue(() => Math.min(offered.get(), shown.get()));
  return (
    <ReachableView isReachable={isOffered}>
      <PanelButton
        shown={both}
        scheme={scheme}
        label="Done"
        width={DONE_WIDTH}
        tint={colors.primaryGlass}
        onPress={onPress}
      >
        <Text
          numberOfLines={1}
          maxFontSizeMultiplier={DONE_TEXT_SCALE}
          style={[styles.done, { color: colors.primaryForeground }]}
        >
          Done
        </Text>
      </PanelButton>
    </ReachableView>
  );
}

/**
 * The button's width is fixed, so its text may grow only a little: from 17 to 20.4 at most.
 */
const DONE_TEXT_SCALE = 1.2;

interface SearchBarProps {
  shown: MenuMotion['barShown'];
  field: SearchField;
}

/** Nothing for those who have nothing to choose from. */
function PlanSearchBar({ shown, field }: SearchBarProps) {
  // Only a plain false hides the bar. Any other answer, such as undefined, leaves it in place.
  if (usePaidPlan() === false) return null;
  return (
    <View style={styles.search}>
      <ModelSearchField {...field} shown={shown} />
    </View>
  );
}

/**
 * Padding doesn't move children placed absolutely, so corner and search repeat FOOT_INSET
 * themselves.
 */
const styles = StyleSheet.create({
  panel: { position: 'absolute', padding: FOOT_INSET, justifyContent: 'flex-end' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  bar: { flex: 1, marginLeft: FOOT_GAP },
  corner: { position: 'absolute', top: FOOT_INSET, right: FOOT_INSET },
  search: { position: 'absolute', top: FOOT_INSET, left: FOOT_INSET, right: FOOT_INSET, flexDirection: 'row' },
  done: { fontSize: 17, fontWeight: '600' },
});
