import { ROUTER_MS } from './back-button.web';
import type * as phone from './hold-page';

export const askBeforeClosing = ((wouldLose = () => true) => {
  // Pages are also drawn where there is no window.
  if (typeof window === 'undefined') return () => {};
  const ask = (event: BeforeUnloadEvent) => {
    if (wouldLose()) event.preventDefault();
  };
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}) satisfies typeof phone.askBeforeClosing;

export const holdPage = (() => {
  const mayClose = askBeforeClosing();
  // The router follows the browser's history without asking. So the way back leads to the same page once more.
  const again = () => history.pushState(history.state, '', location.href);
  let isHeld = false;
  // A page that has just opened has no entry of its own yet.
  const timer = setTimeout(() => {
    isHeld = true;
    again();
    window.addEventListener('popstate', again);
  }, ROUTER_MS);
  return () => {
    mayClose();
    clearTimeout(timer);
    window.removeEventListener('popstate', again);
    if (isHeld) history.back();
  };
}) satisfies typeof phone.holdPage;
