import { Asset } from 'expo-asset';

import type * as phone from './bundled-page';

export const readBundledPage = (async (page) => {
  const response = await fetch(Asset.fromModule(page).uri);
  if (!response.ok) throw new Error(`The page's address answered with status ${response.status}.`);
  return response.text();
}) satisfies typeof phone.readBundledPage;
