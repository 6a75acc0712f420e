/*
 * Hosts the library's pages in a native stack and gives them one shared host value. The route's
 * `pick` parameter says whether something is being picked; from that, the closing of the sheet and
 * the name prompt the host value is made, which the pages read through the provider. The viewer
 * stands inside the provider, the prompt's element outside it.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { useNamePrompt } from '@/controls/name-prompt';
import { useSteadyCallback } from '@/platform/steady-callback';
import { NativeStack } from '@/kit/pages/native-stack';
import { parseRoute } from '@/kit/pages/routes';

import { forgetShapes } from './card-shape';
import { FolderPage } from './folder-page';
import { LibraryHostProvider } from './host';
import { LibraryPage } from './library-page';
import { LIBRARY_ROUTES } from './routes';
import { useLibraryHostValue } from './use-library-host-value';

const renderPage = (route: string) => {
  const { name, param } = parseRoute(route);
  // A route of any other name draws nothing.
  return name === LIBRARY_ROUTES.folder ? <FolderPage folderId={param} /> : null;
};

/** All that the person ever sent, got or made; or, for a message, the choice of what to attach. */
export function LibrarySheet() {
  const router = useRouter();
  const { pick } = useLocalSearchParams<{ pick?: string }>();
  const close = useSteadyCallback(() => router.back());
  const { ask: askName, element: namePrompt } = useNamePrompt();
  const { host, viewer } = useLibraryHostValue({ picking: pick === '1', close, askName });
  // Returned, not called: it is the effect's cleanup and runs when the sheet goes away, not when
  // it opens.
  useEffect(() => forgetShapes, []);
  return (
    <View style={styles.fill}>
      <LibraryHostProvider value={host}>
        <NativeStack root={<LibraryPage />} renderPage={renderPage} onClose={close} />
        {viewer}
      </LibraryHostProvider>
      {namePrompt}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
