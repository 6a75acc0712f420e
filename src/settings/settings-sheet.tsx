import { useLocalSearchParams, useRouter } from 'expo-router';

import { NativeStack } from '@/kit/pages/native-stack';
import { isSettingsSection, SECTION_LABELS } from '@/kit/pages/routes';

import { renderPage } from './render-page';
import { RootList } from './root-list';

/** The pages that are open at first: a section, and perhaps one more over it. */
function pathTo(section: string | undefined, page: string | undefined): string[] {
  if (!isSettingsSection(section)) return [];
  return page ? [section, page] : [section];
}

/** Everything about the person and the app, in one stack of pages. */
export function SettingsSheet() {
  const router = useRouter();
  const { section, page } = useLocalSearchParams<{ section?: string; page?: string }>();
  return (
    <NativeStack
      root={<RootList />}
      renderPage={renderPage}
      initialPath={pathTo(section, page)}
      shellTitles={SECTION_LABELS}
      onClose={() => router.back()}
    />
  );
}
