import { useEffect } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { adoptAccountImages, readAccountImages } from '@/foundation/look/account-look';
import { appearanceApi } from '@/foundation/look/appearance-api';

/** Keeps the phone's wallpaper in step with the account's photos. A failing query changes nothing. */
export function AppearanceSync() {
  const look = useLiveQuery(appearanceApi.get, {});
  useEffect(() => {
    if (look !== undefined && !(look instanceof Error)) adoptAccountImages(readAccountImages(look));
  }, [look]);
  return null;
}
