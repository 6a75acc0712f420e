import { keepScrolled } from './keep-scrolled';
import { makeDialog, stayOnTop } from './modal-dialog';

const SLIDE: KeyframeAnimationOptions = { duration: 350, easing: 'cubic-bezier(0.32, 0.72, 0, 1)', fill: 'forwards' };

/**
 * For when a page that has slid in is drawn no longer, nor the `scrim` under it: they come back, out of reach, for as long
 * as it takes to slide away.
 */
export function seeOff(page: HTMLElement, scrim?: HTMLElement): void {
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
  const scrollBack = keepScrolled(page);
  queueMicrotask(() => {
    if (page.isConnected) return;
    // They would load anew.
    for (const frame of page.querySelectorAll('iframe')) frame.remove();
    const stage = makeDialog();
    stage.inert = true;
    stage.ariaHidden = 'true';
    // The screen that it lay over may leave next.
    stage.style.zIndex = '1';
    stage.append(scrim ?? '', page);
    document.body.append(stage);
    stayOnTop(stage);
    scrollBack();
    scrim?.animate({ opacity: 0 }, SLIDE);
    page.animate({ transform: 'translateY(100%)' }, SLIDE).finished.finally(() => stage.remove());
  });
}
