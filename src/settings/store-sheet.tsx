import { useRouter } from 'expo-router';

import { NativeStack } from '@/kit/pages/native-stack';
import { STORE_ROUTES } from '@/kit/pages/routes';

import { renderPage } from './render-page';

/** The store, in a stack of pages of its own. */
export function StoreSheet() {
  const router = useRouter();
  return <NativeStack root={renderPage(STORE_ROUTES.store)} renderPage={renderPage} onClose={() => router.back()} />;
}
