import type { holdPage as phone } from './hold-page';

export const holdPage = (() => {
  const ask = (event: BeforeUnloadEvent) => event.preventDefault();
  // The router follows the browser's history without asking. So the way back leads to the same page once more.
  const again = () => history.pushState(history.state, '', location.href);
  again();
  window.addEventListener('beforeunload', ask);
  window.addEventListener('popstate', again);
  return () => {
    window.removeEventListener('beforeunload', ask);
    window.removeEventListener('popstate', again);
    history.back();
  };
}) satisfies typeof phone;
