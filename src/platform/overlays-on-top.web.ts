import type * as phone from './overlays-on-top';

/** The modal dialogs that hold whole pages, the topmost last. Nothing outside of it can be reached. */
const pages: Element[] = [];
let isKept = false;
const overlays = new Set<(ground: Element) => void>();

const ground = () => pages.at(-1) ?? document.body;

const standAll = () => overlays.forEach((stand) => stand(ground()));
const place = () => {
  if (isKept) standAll();
};

export const keepOverlaysOnTop = (() => {
  isKept = true;
  place();
  return () => void (isKept = false);
}) satisfies typeof phone.keepOverlaysOnTop;

/** To be called while a dialog holds a page. Gives what ends that. */
export function notePage(dialog: Element): () => void {
  pages.push(dialog);
  place();
  return () => {
    pages.splice(pages.indexOf(dialog), 1);
    // What lay in it would go with it.
    standAll();
  };
}

/** `stand` puts an overlay into what it has to lie in. Gives what ends that. */
export function placeOverlay(stand: (ground: Element) => void): () => void {
  overlays.add(stand);
  stand(ground());
  return () => void overlays.delete(stand);
}
