'use dom';

import { useDOMImperativeHandle, type DOMImperativeFactory, type DOMProps } from 'expo/dom';
import { useEffect, useRef, type Ref } from 'react';

import type { Drawing, Failure } from '../drawing';
import type { DiagramLook } from '../look';
import { createCanvas, type Canvas } from './canvas';
import { drawDiagram, SyntaxFault } from './draw-diagram';
import { makePoster } from './make-poster';

export interface PageHandle extends DOMImperativeFactory {
  goLeft: () => void;
  goRight: () => void;
  goUp: () => void;
  goDown: () => void;
  zoomIn: () => void;
  zoomOut: () => void;
  reset: () => void;
}

interface Props {
  source: string;
  look: DiagramLook;
  /** Already drawn with this look. */
  drawing: Drawing | null;
  mode: 'card' | 'viewer';
  /**
   * Another number makes the drawing effect run again for the same source and look, as after a
   * failure.
   */
  attempt: number;
  still: boolean;
  wantsPoster: boolean;
  onReady: () => Promise<void>;
  onDrawn: (drawing: Drawing) => Promise<void>;
  onFailed: (reason: Failure) => Promise<void>;
  onShown: () => Promise<void>;
  onView: (view: { zoomed: boolean; moved: boolean }) => Promise<void>;
  /** Without a picture when none can be made. */
  onPoster: (poster: { png: string; lookId: string }) => Promise<void>;
  ref?: Ref<PageHandle>;
  dom?: DOMProps;
}

/**
 * Draws one diagram and lets it be zoomed. On a phone it is a web page of its own, with the drawing engine in it; what it
 * is given comes anew with each change there, so effects look at what is in it.
 */
export default function DiagramPage(props: Props) {
  const { source, look, drawing, mode, attempt, still, wantsPoster, ref } = props;
  const host = useRef<HTMLDivElement>(null);
  const canvas = useRef<Canvas>(undefined);
  const latest = useRef(props);
  /** What is on the screen. */
  const shown = useRef<Drawing>(undefined);
  // Without a list of dependencies it runs after every render, and it stands first, so the effects
  // below find the newest props and callbacks without having to run again for them.
  useEffect(() => {
    latest.current = props;
  });

  useEffect(() => {
    const made = createCanvas(host.current!, {
      onView: (view) => void latest.current.onView(view),
      fullScreen: mode === 'viewer',
    });
    canvas.current = made;
    void latest.current.onReady();
    return () => {
      made.close();
      // A frame still waiting then tells nothing, and the same drawing isn't passed over when it
      // is to be shown on a new canvas.
      shown.current = undefined;
    };
  }, [mode]);

  useEffect(() => canvas.current?.setStill(still), [still]);

  // Compared as a string, so a new object with the same drawing in it doesn't set off the effects.
  const given = drawing?.svg;
  useEffect(() => {
    // A drawing under way can't be called off. When the source or look has changed meanwhile, its
    // result or failure is dropped instead.
    let isCurrent = true;
    const show = (next: Drawing) => {
      // A drawing made here may come back as a prop after onDrawn, which runs this effect again;
      // it is neither placed nor told of twice.
      if (shown.current?.svg === next.svg) return;
      shown.current = next;
      canvas.current?.show(next);
      // Only after the next frame is it sure to be seen.
      const tell = () => shown.current && void latest.current.onShown();
      requestAnimationFrame(() => requestAnimationFrame(tell));
    };
    const draw = async () => {
      try {
        const made = await drawDiagram(source, latest.current.look);
        if (!isCurrent) return;
        show(made);
        void latest.current.onDrawn(made);
      } catch (error) {
        if (isCurrent) void latest.current.onFailed(error instanceof SyntaxFault ? 'syntax' : 'draw');
      }
    };
    if (latest.current.drawing) show(latest.current.drawing);
    else void draw();
    return () => {
      isCurrent = false;
    };
  }, [attempt, given, look.id, source]);

  useEffect(() => {
    // Only a drawing that was given as a prop gets a poster. For one just made here, this waits
    // until it comes back and changes `given`.
    const { drawing: picture } = latest.current;
    if (!wantsPoster || !picture) return;
    let isCurrent = true;
    // A failure becomes an empty string, so that onPoster is called then too.
    makePoster(picture)
      .catch(() => '')
      .then((png) => {
        if (isCurrent) void latest.current.onPoster({ png, lookId: picture.lookId });
      });
    return () => {
      isCurrent = false;
    };
  }, [given, wantsPoster]);

  // The canvas is looked up at each call, so the handle can stay the same when the canvas is
  // replaced. Going left by -1 shifts the drawing 60 points to the right, which brings nearer what
  // lies on the left.
  useDOMImperativeHandle(
    ref ?? null,
    () => ({
      goLeft: () => canvas.current?.go(-1, 0),
      goRight: () => canvas.current?.go(1, 0),
      goUp: () => canvas.current?.go(0, -1),
      goDown: () => canvas.current?.go(0, 1),
      zoomIn: () => canvas.current?.zoomIn(),
      zoomOut: () => canvas.current?.zoomOut(),
      reset: () => canvas.current?.reset(),
    }),
    [],
  );

  // With "pan-y" the browser keeps scrolling up and down for itself and leaves pinches to the
  // touch handlers; with "none" they get every gesture.
  return <div ref={host} style={{ ...FILL, touchAction: mode === 'viewer' ? 'none' : 'pan-y' }} />;
}

const FILL = { position: 'absolute', inset: 0, overflow: 'hidden' } as const;
