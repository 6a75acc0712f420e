import { lazy, Suspense, type ComponentType } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';
import { loadAtLast } from '@/foundation/load-at-last';
import { createStore, useStore } from '@/foundation/store';
import { isSettingsSection, parseRoute, SECTION_LABELS, STORE_ROUTES } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { Unavailable } from '@/kit/rows/plain-rows';

import { LoadingSection } from './loading-section';
import { PAGES } from './pages';

type Page = ComponentType<{ param: string | null }>;

/** The last try to fetch a page has failed. */
const isOutOfReach = createStore(false);

/** A browser fetches a page when it is first opened. Without a connection that is put off. */
async function loaded(load: () => Promise<unknown>): Promise<{ default: Page }> {
  const page = await loadAtLast(load, (error) => {
    isOutOfReach.set(true);
    console.warn("Couldn't load a page of settings yet.", error);
  });
  isOutOfReach.set(false);
  return page as { default: Page };
}

const PAGE_BY_NAME = new Map(Object.entries(PAGES).map(([name, load]) => [name, lazy(() => loaded(load))]));

/** The page that a route names, in the sheets of settings and of the store. */
export function renderPage(route: string) {
  const { name, param } = parseRoute(route);
  const Page = PAGE_BY_NAME.get(name);
  if (!Page) return <MissingPage />;
  return (
    <Suspense fallback={<LoadingPage title={titleOf(name)} />}>
      <Page param={param} />
    </Suspense>
  );
}

function titleOf(name: string) {
  if (name === STORE_ROUTES.store) return SECTION_LABELS.integrations;
  return isSettingsSection(name) ? SECTION_LABELS[name] : '';
}

const MissingPage = () => (
  <SettingsPage title="Settings">
    <Unavailable title="This page isn't here" symbol="questionmark.folder.fill" description="Go back and try again." />
  </SettingsPage>
);

const LoadingPage = ({ title }: { title: string }) => (
  <SettingsPage title={title}>
    <LoadingSection problem={useStore(isOutOfReach) ? describeConvexError('connection lost') : null} />
  </SettingsPage>
);
