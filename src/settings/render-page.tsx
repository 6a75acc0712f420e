import { lazy, Suspense, type ComponentType } from 'react';

import { isSettingsSection, parseRoute, SECTION_LABELS } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { LoadingRow, Unavailable } from '@/kit/rows/plain-rows';

import { PAGES } from './pages';

type Page = ComponentType<{ param: string | null }>;

const PAGE_BY_NAME = new Map(
  Object.entries(PAGES).map(([name, load]) => [name, lazy(load as () => Promise<{ default: Page }>)]),
);

/** The page that a route names, in the sheets of settings and of the store. */
export function renderPage(route: string) {
  const { name, param } = parseRoute(route);
  const Page = PAGE_BY_NAME.get(name);
  if (!Page) return <MissingPage />;
  return (
    <Suspense fallback={<LoadingPage title={isSettingsSection(name) ? SECTION_LABELS[name] : ''} />}>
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
