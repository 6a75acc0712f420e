import { useRouter, type Href } from 'expo-router';

export const LIBRARY_HREF = '/library' as Href;
export const PRICING_HREF = '/pricing' as Href;

/** `reason` says what the person ran out of. */
export const upgradeHref = (reason = 'general') => ({ pathname: '/upgrade', params: { reason } }) as unknown as Href;

/** Opens the library to choose what to attach. */
export function useOpenLibraryPicker() {
  const router = useRouter();
  return () => router.push({ pathname: LIBRARY_HREF, params: { pick: '1' } } as unknown as Href);
}

/** Offers a plan with more. */
export function useOpenUpgrade() {
  const router = useRouter();
  return (reason?: string) => router.push(upgradeHref(reason));
}

export function useOpenPricing() {
  const router = useRouter();
  return () => router.push(PRICING_HREF);
}
