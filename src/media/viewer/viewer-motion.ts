import { useEffect, useState } from 'react';
import {
  cancelAnimation,
  Easing,
  makeMutable,
  measure,
  useAnimatedReaction,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { clamp } from '@/foundation/clamp';
import { ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useSteadyCallback } from '@/platform/steady-callback';

import type { ViewerOrigin } from '../picture-viewer';
import { dismissShare, Mode, onScreen } from './geometry';
import { useViewerValues, type ViewerValues } from './viewer-values';

/** How long the opening waits for the first picture, in milliseconds. */
const PATIENCE = 450;

const FLY_OUT = { duration: 300, easing: ease };
const FADE_IN = { duration: 220, easing: Easing.out(Easing.quad) };
const FLY_BACK = { duration: 240, easing: ease };
const FADE_OUT = { duration: 160, easing: Easing.in(Easing.quad) };
const PAGE_SPRING = { damping: 32, stiffness: 320, mass: 1 };

interface Viewer {
  index: number;
  origin?: ViewerOrigin;
  /** Width by height of each picture, where it is known. */
  ratios: readonly (number | undefined)[];
  /** Another page is in front. */
  onPage: (page: number) => void;
  onClosing?: () => void;
  onClosed: () => void;
}

type Events = Required<Pick<Viewer, 'onPage' | 'onClosing' | 'onClosed'>>;

/** Once the closing has begun, it runs to its end whatever else happens. */
function createMotion(values: ViewerValues, index: number, origin: ViewerOrigin | undefined, events: Events) {
  const { shown, grows, from, ready, closing, closeDim, position, active, zoom, panX, panY, dragX, dragY, mode, fits, screen } = values;
  const { onPage, onClosing, onClosed } = events;
  const thumbnail = origin?.thumbnail;
  const visibility = thumbnail?.visibility;

  /** The layer is there to be seen. */
  const presented = makeMutable(false);
  /** The first picture, or its preview, has been drawn. */
  const displayed = makeMutable(false);
  /** The picture is the viewer's, from the beginning of the opening to the end of the closing. */
  const acquired = makeMutable(false);
  const still = makeMutable(false);

  function showThumbnail() {
    'worklet';
    if (visibility?.get() === 'hidden') visibility.set('visible');
  }

  function open() {
    'worklet';
    if (acquired.get() || closing.get()) return;
    const flies = grows.get() && displayed.get() && onScreen(from.get(), screen.get()) && visibility?.get() !== 'gone';
    grows.set(flies);
    acquired.set(true);
    if (flies) visibility?.set('hidden');
    shown.set(
      withTiming(1, flies ? FLY_OUT : FADE_IN, (isDone) => {
        'worklet';
        if (!isDone) return;
        if (visibility?.get() === 'visible') visibility.set('hidden');
        ready.set(true);
      }),
    );
  }

  function settlePage(target: number, velocity: number) {
    'worklet';
    const page = clamp(Math.round(target), 0, Math.max(0, fits.get().length - 1));
    position.set(withSpring(page, { ...PAGE_SPRING, velocity }));
    if (page === active.get()) return;
    active.set(page);
    // While another picture is in front, the thumbnail is back in its place under the stage.
    if (visibility && visibility.get() !== 'gone') visibility.set(page === index ? 'hidden' : 'visible');
    zoom.set(1);
    panX.set(0);
    panY.set(0);
    scheduleOnRN(onPage, page);
  }

  /** Finds the thumbnail where it is now. False when there is nothing to fly back to. */
  function findThumbnail(): boolean {
    'worklet';
    if (!grows.get() || active.get() !== index) return false;
    if (!thumbnail) return true;
    const place = visibility?.get() === 'hidden' ? measure(thumbnail.ref) : null;
    if (!place) return false;
    const { pageX, pageY, width, height } = place;
    const box = { ...from.get(), x: pageX + thumbnail.offsetX, y: pageY + thumbnail.offsetY, width, height };
    if (!onScreen(box, screen.get())) return false;
    from.set(box);
    return true;
  }

  function finish() {
    'worklet';
    acquired.set(false);
    showThumbnail();
    scheduleOnRN(onClosed);
  }

  function close() {
    'worklet';
    if (closing.get()) return;
    closing.set(true);
    ready.set(false);
    mode.set(Mode.Idle);
    closeDim.set(1 - dismissShare(dragY.get(), screen.get().height));
    scheduleOnRN(onClosing);
    if (still.get()) {
      cancelAnimation(shown);
      shown.set(0);
      finish();
      return;
    }
    const fliesBack = findThumbnail();
    grows.set(fliesBack);
    const whenGone = (isDone?: boolean) => {
      'worklet';
      if (isDone) finish();
    };
    if (!fliesBack) {
      showThumbnail();
      shown.set(withTiming(0, FADE_OUT, whenGone));
      return;
    }
    position.set(withTiming(index, FLY_BACK));
    zoom.set(withTiming(1, FLY_BACK));
    for (const value of [panX, panY, dragX, dragY]) value.set(withTiming(0, FLY_BACK));
    shown.set(withTiming(0, FLY_BACK, whenGone));
  }

  return { ...values, presented, displayed, acquired, still, open, close, settlePage, showThumbnail };
}

export type ViewerMotion = ReturnType<typeof createMotion>;

/** Moves one viewer: its opening out of the pressed thumbnail, its pages, and its closing. */
export function useViewerMotion({ index, origin, ratios, ...events }: Viewer): ViewerMotion {
  const values = useViewerValues(index, origin, ratios);
  const onPage = useSteadyCallback(events.onPage);
  const onClosing = useSteadyCallback(() => events.onClosing?.());
  const onClosed = useSteadyCallback(events.onClosed);
  const [motion] = useState(() => createMotion(values, index, origin, { onPage, onClosing, onClosed }));

  const { still } = motion;
  const isReduced = useReducedMotion();
  useEffect(() => still.set(isReduced), [still, isReduced]);
  useViewerOpening(motion, origin !== undefined);
  return motion;
}

function useViewerOpening({ presented, displayed, shown, open, showThumbnail }: ViewerMotion, hasOrigin: boolean) {
  const [expired] = useState(() => makeMutable(false));
  useEffect(() => {
    const timer = setTimeout(() => expired.set(true), PATIENCE);
    return () => {
      clearTimeout(timer);
      cancelAnimation(shown);
      showThumbnail();
    };
  }, [expired, shown, showThumbnail]);
  useAnimatedReaction(
    () => presented.get() && (!hasOrigin || displayed.get() || expired.get()),
    (mayOpen) => {
      if (mayOpen) open();
    },
  );
}
