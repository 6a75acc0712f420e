import { useContext, useEffect, useId, useReducer, useRef, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';

import { useLaidWidth } from '@/charts/use-laid-width';
import { useShellFrame } from '@/app-state/shell-geometry';
import { useTheme } from '@/foundation/theme/theme';
import { useRowNear } from '@/foundation/visibility';
import { LockedThreadContext } from '@/locked/locked-thread-context';
import { useMessageMeasures } from '@/media/message-measures';

import { askPage, type DiagramHandle, type PageCommand } from './diagram-frame';
import { diagramLook } from './look';
import { keepPoster, posterFor } from './posters';
import { knownSize, rememberedStage, rememberStage } from './stage-memory';
import { useDiagram } from './use-diagram';
import { touchSlot, useWebSlot } from './use-web-slot';
import { STAGE_MIN, stageHeight } from './views';

/** A row that only flies by is near for less. */
const STAY_MS = 350;

/** From the column's edges to what stands in a card. */
const CARD_SIDES = 32;

export type DiagramCardState = ReturnType<typeof useDiagramCard>;

export function useDiagramCard(source: string, closed: boolean, live: boolean) {
  // Posters, drawings and stages are kept outside and change without a word.
  'use no memo';
  const look = diagramLook(useTheme().scheme);
  const near = useRowNear();
  const { fontScale } = useWindowDimensions();
  const plain = !closed && !live;
  const diagram = useDiagram(closed ? source : null, look);
  const { key, drawing, failure } = diagram;
  const [sawMaking] = useState(!drawing);
  const { width, box } = useLaidWidth();
  const height = useStageHeight(diagram, closed, width);

  const locked = useContext(LockedThreadContext);
  const [, redraw] = useReducer((before: number) => before + 1, 0);
  /** The look in which the page could make no poster. */
  const [posterless, setPosterless] = useState<string | null>(null);
  const ownPoster = key === null ? null : posterFor(key, look.id);
  const poster = ownPoster ?? (key === null ? null : posterFor(key));

  const id = useId();
  const stays = useHolding(near, STAY_MS);
  const isGranted = useWebSlot(id, closed && stays && !failure, {
    // A poster may outlast its drawing, and can't be placed without it.
    settled: drawing !== null && (ownPoster !== null || posterless === look.id),
  });
  const alive = isGranted && width > 0;

  const [shown, setShown] = useState(false);
  const [moved, setMoved] = useState(false);
  if (!alive && shown) setShown(false);
  if (!alive && moved) setMoved(false);
  const zoomed = useSharedValue(false);
  useEffect(() => {
    if (!alive) zoomed.set(false);
  }, [alive, zoomed]);

  const handle: DiagramHandle = useRef(null);
  const pending = useRef<PageCommand>(undefined);

  return {
    look,
    near,
    fontScale,
    plain,
    diagram,
    sawMaking,
    width,
    /** For the ruler that measures the width. */
    ruler: box,
    height,
    alive,
    shown: alive && shown,
    moved: alive && moved,
    zoomed,
    poster: poster?.uri ?? null,
    wantsPoster: key !== null && !ownPoster,
    handle,
    async onPoster({ png, lookId }: { png: string; lookId: string }) {
      if (key === null) return;
      if (png !== '' && (await keepPoster(key, lookId, png, locked))) redraw();
      else setPosterless(lookId);
    },
    onShown() {
      setShown(true);
      if (pending.current) askPage(handle, pending.current);
      pending.current = undefined;
    },
    onLost() {
      setShown(false);
      setMoved(false);
      zoomed.set(false);
    },
    onView(view: { zoomed: boolean; moved: boolean }) {
      zoomed.set(view.zoomed);
      setMoved(view.moved);
      touchSlot(id);
    },
    /** A press before the page has shown waits for it. */
    command(name: PageCommand) {
      touchSlot(id);
      if (alive && shown) askPage(handle, name);
      else pending.current = name;
    },
  };
}

/** True once a value has been true for so long. */
function useHolding(value: boolean, ms: number): boolean {
  const [holds, setHolds] = useState(false);
  if (!value && holds) setHolds(false);
  useEffect(() => {
    if (!value) return;
    const timer = setTimeout(() => setHolds(true), ms);
    return () => clearTimeout(timer);
  }, [ms, value]);
  return value && holds;
}

/** The best guess before the diagram is drawn, so that nothing moves when it comes. Once laid out it never shrinks. */
function useStageHeight({ key, drawing }: ReturnType<typeof useDiagram>, closed: boolean, width: number): number {
  'use no memo';
  const { column } = useShellFrame();
  const { cards, report } = useMessageMeasures();
  const recorded = key === null ? undefined : cards?.diagrams[key];
  const size = knownSize(key, drawing) ?? recorded;

  const guess = () => {
    if (!closed || key === null) return STAGE_MIN;
    if (size && width > 0) return stageHeight(size, width);
    return rememberedStage(key)?.height ?? (size ? stageHeight(size, column - CARD_SIDES) : STAGE_MIN);
  };
  const target = guess();
  const [tallest, setTallest] = useState(0);
  if (width > 0 && target > tallest) setTallest(target);
  const height = width > 0 ? Math.max(tallest, target) : target;

  useEffect(() => {
    if (key !== null && drawing && width > 0) rememberStage(key, drawing, width, height);
  }, [drawing, height, key, width]);

  const isRecorded = recorded !== undefined;
  useEffect(() => {
    if (key !== null && drawing && !isRecorded) report?.diagram(key, drawing.width, drawing.height);
  }, [drawing, isRecorded, key, report]);
  return height;
}
