import type { followPageReturns as phone } from './page-return';

export const followPageReturns = ((returned) => {
  const hear = ({ persisted }: PageTransitionEvent) => {
    if (persisted) returned();
  };
  window.addEventListener('pageshow', hear);
  return () => window.removeEventListener('pageshow', hear);
}) satisfies typeof phone;
