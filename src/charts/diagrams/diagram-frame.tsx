/*
 * Runs the page that draws a diagram and passes its messages on to the owner after checking them.
 * The page is loaded lazily; if that fails, an empty page reports the failure. One time limit runs
 * until the page is ready and a second until a drawing has come. When the system ends the page, it
 * is mounted again under a new key. Commands go the other way, through a handle that the owner
 * keeps.
 */
import { lazy, memo, Suspense, useEffect, useState, type ComponentProps, type RefObject } from 'react';
import { StyleSheet, View } from 'react-native';

import { Deadline } from '@/foundation/deadline';
import { afterInFront } from '@/foundation/foreground-timer';
import { useLostReload } from '@/foundation/lost-reload';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useSteadyCallback } from '@/platform/steady-callback';

import { UNDER_RING } from './diagram-keys';
import { isDrawing, isFailure, type Drawing, type Failure } from './drawing';
import type { DiagramLook } from './look';
import type DiagramPage from './page/diagram-page';
import type { PageHandle } from './page/diagram-page';

/** Brings the drawing engine with it. A browser may fail to fetch that; the next frame then tries anew. */
const loadPage = () =>
  lazy<typeof DiagramPage>(() =>
    import('./page/diagram-page').catch(() => {
      Page = loadPage();
      return { default: MissingPage };
    }),
  );
/**
 * React's lazy keeps its first result for good. Unless a new one took its place after a failed
 * import, later frames would get MissingPage again without a fetch.
 */
let Page = loadPage();

function MissingPage({ onFailed }: ComponentProps<typeof DiagramPage>) {
  // Reported from an effect, since the owner may set state in answer, which must not happen during
  // a render.
  useEffect(() => void onFailed('load'), [onFailed]);
  return <></>;
}

/**
 * The time a page has to report that it is ready, once its module is there.
 */
const READY_MS = 10_000;
/**
 * The time from ready to a drawing.
 */
const DRAWN_MS = 25_000;

export type DiagramHandle = RefObject<PageHandle | null>;
export type PageCommand = 'zoomIn' | 'zoomOut' | 'reset' | 'goLeft' | 'goRight' | 'goUp' | 'goDown';

/** Does nothing while there is no page. */
export function askPage(handle: DiagramHandle, name: PageCommand): void {
  // The handle may be attached and still lack this command, so both are checked.
  handle.current?.[name]?.();
}

interface DiagramFrameProps {
  source: string;
  look: DiagramLook;
  /** What is already drawn of this source with this look. */
  drawing: Drawing | null;
  mode: 'card' | 'viewer';
  /** Another number asks for a fresh drawing. */
  attempt: number;
  wantsPoster: boolean;
  handle: DiagramHandle;
  onDrawn: (drawing: Drawing) => void;
  onFailed: (reason: Failure) => void;
  onShown: () => void;
  /** The system has ended the page. It comes back by itself. */
  onLost?: () => void;
  onView?: (view: { zoomed: boolean; moved: boolean }) => void;
  /** Without a picture when the page can't make one. */
  onPoster?: (poster: { png: string; lookId: string }) => void;
}

/** Hosts a page that draws a diagram, and believes nothing that it says unchecked. */
export const DiagramFrame = memo(function DiagramFrame(props: DiagramFrameProps) {
  const { source, look, drawing, mode, attempt, wantsPoster, handle } = props;
  const still = useReducedMotion();
  const [isReady, setIsReady] = useState(false);
  const [generation, setGeneration] = useState(0);

  // What the page sends is typed as unknown. Anything that isn't a drawing is reported as a failed
  // draw, so the owner gets an answer either way.
  const onDrawn = useSteadyCallback(async (made: unknown) => {
    if (isDrawing(made)) props.onDrawn(made);
    else props.onFailed('draw');
  });
  const onFailed = useSteadyCallback(async (reason: unknown) => props.onFailed(isFailure(reason) ? reason : 'draw'));
  const onShown = useSteadyCallback(async () => props.onShown());
  // Only a real true counts: a missing view, or a value such as 1, reads as false.
  const onView = useSteadyCallback(async (view: { zoomed?: unknown; moved?: unknown } | undefined) =>
    props.onView?.({ zoomed: view?.zoomed === true, moved: view?.moved === true }),
  );
  // Both fields must be strings. Anything else is dropped without a failure, since the drawing
  // itself may be fine.
  const onPoster = useSteadyCallback(async (poster: { png?: unknown; lookId?: unknown } | undefined) => {
    const { png, lookId } = poster ?? {};
    if (typeof png === 'string' && typeof lookId === 'string') props.onPoster?.({ png, lookId });
  });
  const onReady = useSteadyCallback(async () => setIsReady(true));

  // The new generation is the page's key, so React discards the dead page and mounts another. The
  // handle is cleared first, so that no command goes to the old one.
  const { lost } = useLostReload(
    () => {
      handle.current = null;
      setGeneration((before) => before + 1);
    },
    () => void onFailed('load'),
  );
  const onLost = () => {
    // Puts the deadline for starting back in place and ends the wait for a drawing, which needs a
    // ready page.
    setIsReady(false);
    props.onLost?.();
    lost();
  };

  const isDrawn = drawing !== null;
  useEffect(() => {
    // A page that is ready at 3 s and has drawn nothing by 28 s is given up. Another source, look
    // or attempt starts the wait afresh.
    if (isReady && !isDrawn) return afterInFront(DRAWN_MS, () => void onFailed('load'));
  }, [attempt, isDrawn, isReady, look.id, onFailed, source]);
  // The owner's handle outlives this frame and must not go on pointing to a page that is gone.
  useEffect(
    () => () => {
      handle.current = null;
    },
    [handle],
  );

  // Hidden from screen readers, because the stage around it carries the words. The deadline sits
  // inside Suspense, so the time for fetching the module isn't counted.
  return (
    <View aria-hidden style={[StyleSheet.absoluteFill, UNDER_RING]}>
      <Suspense>
        <Page
          key={generation}
          ref={handle}
          {...{ source, look, drawing, mode, attempt, still, wantsPoster }}
          {...{ onReady, onDrawn, onFailed, onShown, onView, onPoster }}
          dom={{ ...PAGE, onContentProcessDidTerminate: onLost, onRenderProcessGone: onLost }}
        />
        {!isReady && <Deadline ms={READY_MS} onOver={() => void onFailed('load')} />}
      </Suspense>
    </View>
  );
});

const PAGE = {
  useExpoDOMWebView: false,
  scrollEnabled: false,
  bounces: false,
  showsHorizontalScrollIndicator: false,
  showsVerticalScrollIndicator: false,
  automaticallyAdjustContentInsets: false,
  automaticallyAdjustsScrollIndicatorInsets: false,
  contentInsetAdjustmentBehavior: 'never',
  style: { backgroundColor: 'transparent' },
} as const;
