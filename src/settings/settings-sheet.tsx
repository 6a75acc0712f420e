import { useLocalSearchParams, useRouter } from 'expo-router';
import { lazy, Suspense, type ComponentType } from 'react';

import { NativeStack } from '@/kit/pages/native-stack';
import { isSettingsSection, parseRoute, SECTION_LABELS } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { LoadingRow, Unavailable } from '@/kit/rows/plain-rows';

import { PAGES } from './pages';
import { RootList } from './root-list';

type Page = ComponentType<{ param: string | null }>;

const loaded = new Map<string, Page>();

function pageOf(name: string): Page | undefined {
  const load = Object.hasOwn(PAGES, name) ? PAGES[name] : undefined;
  if (load && !loaded.has(name)) loaded.set(name, lazy(load as () => Promise<{ default: Page }>));
  return loaded.get(name);
}

const titleOf = (route: string) => (isSettingsSection(route) ? SECTION_LABELS[route] : '');

function renderSettingsPage(route: string) {
  const { name, param } = parseRoute(route);
  const Page = pageOf(name);
  if (!Page) return <MissingPage />;
  return (
    <Suspense fallback={<LoadingPage title={titleOf(route)} />}>
      <Page param={param} />
    </Suspense>
  );
}

const MissingPage = () => (
  <SettingsPage title="Settings">
    <Unavailable title="This page isn't here" symbol="questionmark.folder.fill" description="Go back and try again." />
  </SettingsPage>
);

const LoadingPage = ({ title }: { title: string }) => (
  <SettingsPage title={title}>
    <LoadingRow />
  </SettingsPage>
);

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
      renderPage={renderSettingsPage}
      initialPath={pathTo(section, page)}
      shellTitles={SECTION_LABELS}
      onClose={() => router.back()}
    />
  );
}
