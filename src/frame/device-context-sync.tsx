import { useConvex, useConvexAuth, type ConvexReactClient } from 'convex/react';
import { useEffect } from 'react';

import { mutation } from '@/foundation/backend/reference';
import { compact } from '@/foundation/readers';
import { appState } from '@/platform/app-state';
import { deviceLocale } from '@/platform/locale';

const report = mutation<{ timeZone: string; locale?: string }>('userContext:report');

/** Tells the backend the phone's time zone and language, so that replies speak of the right day and in the right way. */
export function DeviceContextSync() {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  useEffect(() => (isAuthenticated ? reportDeviceContext(client) : undefined), [client, isAuthenticated]);
  return null;
}

/** Reports now, and after each return to the app what has changed meanwhile. */
function reportDeviceContext(client: ConvexReactClient): () => void {
  let reported: string | null = null;

  async function reportNews() {
    const { timeZone, locale } = deviceLocale();
    if (!timeZone) return;
    const context = `${timeZone}|${locale ?? ''}`;
    if (context === reported) return;
    reported = context;
    try {
      await client.mutation(report, compact({ timeZone, locale }));
    } catch {
      reported = null;
    }
  }

  void reportNews();
  return appState.subscribe((state) => {
    if (state === 'active') void reportNews();
  });
}
