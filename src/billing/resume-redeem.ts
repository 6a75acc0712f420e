import { usePathname, useRouter } from 'expo-router';
import { useEffect } from 'react';

import { holdPendingCode, redeemCodeFromPath, redeemHref, takePendingCode } from './held-redeem-code';

/** The home screen stands by then. */
const LOOK_AFTER_MS = 600;

/** Stands where a signed-out person is sent to sign in: keeps the code of the redeem link that they came with. */
export function HoldRedeemCode() {
  const code = redeemCodeFromPath(usePathname());
  useEffect(() => {
    if (code) holdPendingCode(code);
  }, [code]);
  return null;
}

/** Opens the redeem sheet for a code that was held until the person had signed in. */
export function ResumeRedeem() {
  const router = useRouter();
  useEffect(() => {
    const timer = setTimeout(() => {
      const code = takePendingCode();
      if (code) router.push(redeemHref(code));
    }, LOOK_AFTER_MS);
    return () => clearTimeout(timer);
  }, [router]);
  return null;
}
