/*
 * Draws a bar of buttons above the chosen page. Which page is open lives in the route's page
 * parameter and not in state: a press sets the parameter, the route changes, and the gallery draws
 * again with the new name. The bar also steps through the appearances and wallpapers and offers to
 * sign out, and those buttons act on the app's own settings and session, not on a copy kept for
 * the gallery.
 */
import { useAuth } from '@clerk/expo';
import { useLocalSearchParams, useRouter } from 'expo-router';
import { lazy, Suspense, type ComponentType, type LazyExoticComponent } from 'react';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { APPEARANCES, chooseAppearance, useAppearance } from '@/foundation/appearance';
import { chooseBackground } from '@/foundation/look/account-look';
import { BACKGROUND_PRESETS, useWallpaper } from '@/foundation/look/wallpaper';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { useSignOut } from '@/settings/use-sign-out';

import { Choice } from './choice';

/** Each page is loaded when it is opened, so that one that fails to build takes no other with it. */
const PAGES: Record<string, LazyExoticComponent<ComponentType>> = {
  Controls: lazy(() => import('./controls-page')),
  Kit: lazy(() => import('./kit-page')),
  Motion: lazy(() => import('./motion-page')),
  Sheets: lazy(() => import('./sheets-page')),
  Look: lazy(() => import('./look-page')),
  Prose: lazy(() => import('./prose-page')),
  Scroll: lazy(() => import('./scroll-page')),
  Messages: lazy(() => import('./messages-page')),
  Thread: lazy(() => import('./thread-page')),
  Steps: lazy(() => import('./steps-page')),
  Composer: lazy(() => import('./composer-page')),
  Attachments: lazy(() => import('./attachments-page')),
  'Thread list': lazy(() => import('./thread-list-page')),
  Home: lazy(() => import('./home-page')),
  Replies: lazy(() => import('./replies-page')),
  Questions: lazy(() => import('./questions-page')),
  Cards: lazy(() => import('./cards-page')),
  Code: lazy(() => import('./code-page')),
  Blocks: lazy(() => import('./blocks-page')),
  Charts: lazy(() => import('./charts-page')),
  Painting: lazy(() => import('./painting-page')),
  Plans: lazy(() => import('./plans-page')),
  Voice: lazy(() => import('./voice-page')),
};

/** Every shared piece in every state, for development: `/gallery`, or `/gallery?page=Prose` for one page alone. */
export default function Gallery() {
  const styles = useStyles();
  const insets = useSafeAreaInsets();
  const router = useRouter();
  const { page } = useLocalSearchParams<{ page?: string }>();
  // The name comes from the address, so it can be anything. Object.hasOwn lets through only the
  // keys of PAGES; a plain lookup of "constructor" would find the one that objects inherit and try
  // to draw it. With no name or an unknown one the space below the bar stays empty, as it does
  // while a page loads, since Suspense has no fallback.
  const Page = page && Object.hasOwn(PAGES, page) ? PAGES[page] : undefined;
  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
      <ScrollView horizontal style={styles.bar} contentContainerStyle={styles.barContent} showsHorizontalScrollIndicator={false}>
        <AppearanceSwitch />
        <WallpaperSwitch />
        <SignOut />
        {Object.keys(PAGES).map((name) => (
          <Choice key={name} label={name} chosen={name === page} onPress={() => router.setParams({ page: name })} />
        ))}
      </ScrollView>
      <View style={styles.page}>
        <Suspense>{Page ? <Page /> : null}</Suspense>
      </View>
    </View>
  );
}

function AppearanceSwitch() {
  const chosen = useAppearance();
  // The remainder leads from the last appearance back to the first. One that isn't in the list has
  // index -1, and -1 + 1 = 0 gives the first as well.
  const next = APPEARANCES[(APPEARANCES.indexOf(chosen) + 1) % APPEARANCES.length] ?? 'system';
  return <Choice label={`Appearance: ${chosen}`} onPress={() => chooseAppearance(next)} />;
}

function WallpaperSwitch() {
  const shown = useWallpaper()?.key;
  // Gives -1 when there is no wallpaper or when it isn't one of the presets; the label then says
  // 'none'.
  const at = BACKGROUND_PRESETS.findIndex(({ id }) => shown === `preset:${id}`);
  // From -1 this is the first preset. After the last one it is undefined, and the press then
  // chooses null, so the round goes through no wallpaper before it starts again.
  const next = BACKGROUND_PRESETS[at + 1];
  return (
    <Choice
      label={`Wallpaper: ${BACKGROUND_PRESETS[at]?.label ?? 'none'}`}
      onPress={() => chooseBackground(next ? { kind: 'preset', id: next.id } : null)}
    />
  );
}

function SignOut() {
  // While this is false or still undefined, the component returns that value and React draws
  // nothing.
  const { isSignedIn } = useAuth();
  const { busy, confirm } = useSignOut();
  return isSignedIn && <Choice label={busy ? 'Signing out…' : 'Sign out'} onPress={confirm} />;
}

const useStyles = createThemedStyles((colors) => ({
  screen: { flex: 1, backgroundColor: colors.background },
  bar: { flexGrow: 0, borderBottomWidth: 1, borderColor: colors.hairline },
  barContent: { gap: spacing.sm, padding: spacing.sm },
  page: { flex: 1 },
}));
