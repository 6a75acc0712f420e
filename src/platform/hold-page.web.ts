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
  again();
  window.addEventListener('popstate', again);
  return () => {
    mayClose();
    window.removeEventListener('popstate', again);
    history.back();
  };
}) satisfies typeof phone.holdPage;
