import type { holdPage as phone } from './hold-page';

export const holdPage = (() => {
  const ask = (event: BeforeUnloadEvent) => event.preventDefault();
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}) satisfies typeof phone;
