import { Asset } from 'expo-asset';

import type * as phone from './bundled-page';

/** Enough for the slowest line; a dead one would hold the page back for minutes. */
const PATIENCE_MS = 60_000;

export const readBundledPage = (async (page) => {
  const response = await fetch(Asset.fromModule(page).uri, { signal: AbortSignal.timeout(PATIENCE_MS) });
  if (!response.ok) throw new Error(`The page's address answered with status ${response.status}.`);
  return response.text();
}) satisfies typeof phone.readBundledPage;
