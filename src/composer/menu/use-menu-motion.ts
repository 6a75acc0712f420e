import { useState } from 'react';
import { PixelRatio } from 'react-native';
import {
  cancelAnimation,
  Easing,
  makeMutable,
  useAnimatedStyle,
  useDerivedValue,
  withDelay,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { spring } from '@/foundation/motion';
import { runOnUINow } from '@/platform/small-differences';

import {
  cardCorners,
  cardFrameAt,
  controlsPresence,
  cornerAt,
  panelFaceAt,
  panelRectAt,
  rowsCardAt,
  rowsFaceAt,
  type RowsCard,
} from './card-frame';
import { NO_GEOMETRY, type MenuGeometry } from './geometry';

/** The controls follow once the panel has taken shape. */
const CONTROLS_AFTER_MS = 130;
const FADE = { duration: 100, easing: Easing.in(Easing.quad) };
/** Back into the plus button. */
export const SHRINK = { duration: 190, easing: Easing.bezier(0.25, 0.1, 0.65, 0.75) };

/** How far each motion has come. */
function createProgress() {
  return {
    geometry: makeMutable(NO_GEOMETRY),
    /** The rows card that a new shape takes over from. */
    before: makeMutable<RowsCard>(NO_GEOMETRY),
    /** From the speck to the card. */
    open: makeMutable(0),
    /** From the rows to the panel. */
    turn: makeMutable(0),
    /** From the rows to the rows with the computers. */
    drop: makeMutable(0),
    /** From the card's former shape to the present one. */
    fit: makeMutable(1),
    /** The panel's lift above the keyboard. */
    search: makeMutable(0),
    controls: makeMutable(0),
    /** The search bar. */
    bar: makeMutable(0),
  };
}

type Progress = ReturnType<typeof createProgress>;

/** The menu's motions. One that gives way to another never calls back. */
function createMoves({ geometry, before, open, turn, drop, fit, search, controls, bar }: Progress) {
  const to = (isOn: boolean) => (isOn ? 1 : 0);
  return {
    /** Lays the closed card under the plus button. */
    place(next: MenuGeometry) {
      runOnUINow((placed: MenuGeometry) => {
        'worklet';
        geometry.set(placed);
        for (const value of [open, turn, drop, search, controls, bar]) value.set(0);
        fit.set(1);
      }, next);
    },
    /** Carries the rows card from how it is drawn now to a new shape. */
    refit(next: MenuGeometry) {
      runOnUINow((fitted: MenuGeometry) => {
        'worklet';
        before.set(rowsCardAt(before.get(), geometry.get(), fit.get()));
        geometry.set(fitted);
        fit.set(0);
        fit.set(withSpring(1, spring.glide));
      }, next);
    },
    setDrop: (isDown: boolean) => drop.set(withSpring(to(isDown), spring.glide)),
    grow: () => open.set(withSpring(1, spring.pop)),
    shut(onGone: () => void) {
      controls.set(withTiming(0, FADE));
      bar.set(withTiming(0, FADE));
      open.set(
        withTiming(0, SHRINK, (isDone) => {
          'worklet';
          if (isDone) scheduleOnRN(onGone);
        }),
      );
    },
    setSearch: (isOn: boolean) => search.set(withSpring(to(isOn), spring.glide)),
    setControls: (isOn: boolean) => controls.set(isOn ? withSpring(1, spring.pop) : withTiming(0, FADE)),
    toPanel() {
      turn.set(withSpring(1, spring.pop));
      controls.set(withDelay(CONTROLS_AFTER_MS, withSpring(1, spring.pop)));
      bar.set(withDelay(CONTROLS_AFTER_MS, withSpring(1, spring.pop)));
    },
    toRows(onThere: () => void) {
      controls.set(withTiming(0, FADE));
      bar.set(withTiming(0, FADE));
      search.set(withSpring(0, spring.glide));
      turn.set(
        withSpring(0, spring.glide, (isDone) => {
          'worklet';
          if (isDone) scheduleOnRN(onThere);
        }),
      );
    },
    stop() {
      for (const value of [open, turn, drop, fit, search, controls, bar]) cancelAnimation(value);
    },
  };
}

export type MenuMoves = ReturnType<typeof createMoves>;

function createMotion() {
  const progress = createProgress();
  return { progress, moves: createMoves(progress) };
}

/** Moves the menu's card. All of it is worked out on the UI thread from a few numbers. */
export function useMenuMotion() {
  const [{ progress, moves }] = useState(createMotion);
  const { geometry, before, open, turn, drop, fit, search, controls, bar } = progress;
  const keyboard = useKeyboardLift();

  const panelRect = useDerivedValue(() => panelRectAt(geometry.get(), search.get(), keyboard.height.get()));
  const frame = useDerivedValue(() =>
    cardFrameAt(geometry.get(), panelRect.get(), before.get(), {
      open: open.get(),
      turn: turn.get(),
      drop: drop.get(),
      fit: fit.get(),
    }),
  );
  // Without a keyboard that takes room, the panel still stands on the capsule.
  const corners = useDerivedValue(() =>
    cardCorners(turn.get(), search.get() * keyboard.progress.get(), geometry.get().footRadius),
  );
  const radius = useDerivedValue(() => cornerAt(frame.get(), corners.get().top));
  const footRadius = useDerivedValue(() => cornerAt(frame.get(), corners.get().bottom));
  const controlsShown = useDerivedValue(() => controls.get() * controlsPresence(open.get()));
  const barShown = useDerivedValue(() => bar.get() * controlsPresence(open.get()));

  const glassStyle = useAnimatedStyle(() => {
    const { x, y, width, height } = frame.get();
    return { left: x, top: y, width, height };
  });
  const clipStyle = useAnimatedStyle(() => {
    const { x, y, width, height } = frame.get();
    return {
      left: x,
      top: y,
      width,
      height,
      borderTopLeftRadius: radius.get(),
      borderTopRightRadius: radius.get(),
      borderBottomLeftRadius: footRadius.get(),
      borderBottomRightRadius: footRadius.get(),
    };
  });
  // On whole pixels, or what is seen through the moving card would shimmer.
  const density = PixelRatio.get();
  const stageStyle = useAnimatedStyle(() => {
    const { x, y } = frame.get();
    return {
      transform: [
        { translateX: -Math.round(x * density) / density },
        { translateY: -Math.round(y * density) / density },
      ],
    };
  });

  return {
    moves,
    geometry,
    open,
    turn,
    drop,
    search,
    keyboard,
    panelRect,
    radius,
    footRadius,
    controlsShown,
    barShown,
    glassStyle,
    clipStyle,
    stageStyle,
  };
}

export type MenuMotion = ReturnType<typeof useMenuMotion>;

export const useRowsFaceStyle = ({ open, turn }: MenuMotion) =>
  useAnimatedStyle(() => {
    const { opacity, scale } = rowsFaceAt(open.get(), turn.get());
    return { opacity, transform: [{ scale }] };
  });

export const usePanelFaceStyle = ({ open, turn }: MenuMotion) =>
  useAnimatedStyle(() => {
    const { opacity, slide } = panelFaceAt(open.get(), turn.get());
    return { opacity, transform: [{ translateX: slide }] };
  });

export const usePanelPlaceStyle = ({ panelRect }: Pick<MenuMotion, 'panelRect'>) =>
  useAnimatedStyle(() => {
    const { x, y, width, height } = panelRect.get();
    return { left: x, top: y, width, height };
  });

/** What closes the menu leaves the keyboard free while somebody types. */
export const useBackdropStyle = ({ search, keyboard }: Pick<MenuMotion, 'search' | 'keyboard'>) =>
  useAnimatedStyle(() => ({ bottom: search.get() > 0 ? -keyboard.height.get() : 0 }));
