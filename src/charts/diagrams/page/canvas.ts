import type { Drawing } from '../drawing';
import { fitView, sameView, settledView, zoomAbout, type DiagramView, type Size } from '../views';
import { followHands } from './hands';

/** Of one press on a zoom button. */
const STEP = 1.5;
/** Of one press on an arrow key, in points. */
const WAY = 60;
const GLIDE_MS = 220;

interface CanvasOptions {
  onView: (view: { zoomed: boolean; moved: boolean }) => void;
  /** Whether the whole screen is the diagram's, so that a wheel zooms it. */
  fullScreen: boolean;
}

export type Canvas = ReturnType<typeof createCanvas>;

/** Shows a drawing in an element, and lets the person zoom and move it. */
export function createCanvas(host: HTMLElement, { onView, fullScreen }: CanvasOptions) {
  // Apart from the page, so that neither's styles reach the other, nor the parts of two drawings each other.
  const root = host.shadowRoot ?? host.attachShadow({ mode: 'open' });
  let svg: SVGElement | null = null;
  let size: Size | null = null;
  let box: Size = { width: host.clientWidth, height: host.clientHeight };
  let fit: DiagramView = { k: 1, x: 0, y: 0 };
  let view = fit;
  let told = { zoomed: false, moved: false };
  let glide = 0;
  let still = false;

  const isZoomed = () => view.k > fit.k * 1.001;

  const place = (next: DiagramView) => {
    view = next;
    if (!svg || !size) return;
    svg.style.transform = `translate(${view.x}px, ${view.y}px)`;
    svg.style.width = `${size.width * view.k}px`;
    svg.style.height = `${size.height * view.k}px`;
    const now = { zoomed: isZoomed(), moved: !sameView(view, fit) };
    if (now.zoomed === told.zoomed && now.moved === told.moved) return;
    told = now;
    onView(now);
  };

  const glideTo = (target: DiagramView) => {
    cancelAnimationFrame(glide);
    if (still) return place(target);
    const from = view;
    let began = 0;
    const step = (now: number) => {
      began ||= now;
      const part = Math.min((now - began) / GLIDE_MS, 1);
      const way = 1 - (1 - part) ** 3;
      const at = (a: number, b: number) => a + (b - a) * way;
      place(part === 1 ? target : { k: at(from.k, target.k), x: at(from.x, target.x), y: at(from.y, target.y) });
      if (part < 1) glide = requestAnimationFrame(step);
    };
    glide = requestAnimationFrame(step);
  };

  const zoom = (factor: number) => {
    if (!size) return;
    const middle = { x: box.width / 2, y: box.height / 2 };
    glideTo(settledView(zoomAbout(view, middle, factor), size, box, fit));
  };

  const stopHands = followHands(host, {
    isZoomed,
    fullScreen,
    onMove({ from, to, factor }) {
      if (!size) return;
      cancelAnimationFrame(glide);
      const { k, x, y } = zoomAbout(view, from, factor);
      place(settledView({ k, x: x + to.x - from.x, y: y + to.y - from.y }, size, box, fit, to));
    },
  });

  const sizes = new ResizeObserver(() => {
    box = { width: host.clientWidth, height: host.clientHeight };
    if (!size) return;
    cancelAnimationFrame(glide);
    const atRest = sameView(view, fit);
    fit = fitView(size, box);
    place(atRest ? fit : settledView(view, size, box, fit));
  });
  sizes.observe(host);

  return {
    /** One of another size or look begins at rest. */
    show(drawing: Drawing) {
      const parsed = new DOMParser().parseFromString(drawing.svg, 'image/svg+xml').documentElement;
      svg = document.importNode(parsed, true) as unknown as SVGElement;
      // Fingers on different shapes would each count as one alone, so all belong to the host.
      svg.style.cssText =
        'position: absolute; top: 0; left: 0; max-width: none; pointer-events: none; user-select: none; -webkit-user-select: none';
      const isSame = size?.width === drawing.width && size.height === drawing.height;
      size = { width: drawing.width, height: drawing.height };
      fit = fitView(size, box);
      place(isSame ? view : fit);
      root.replaceChildren(svg);
    },
    setStill(next: boolean) {
      still = next;
    },
    /** Brings nearer what lies on that side. */
    go(x: number, y: number) {
      if (size) glideTo(settledView({ ...view, x: view.x - x * WAY, y: view.y - y * WAY }, size, box, fit));
    },
    zoomIn: () => zoom(STEP),
    zoomOut: () => zoom(1 / STEP),
    reset: () => glideTo(fit),
    close() {
      cancelAnimationFrame(glide);
      stopHands();
      sizes.disconnect();
    },
  };
}
