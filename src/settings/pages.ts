import type { ComponentType } from 'react';

interface PageProps {
  /** What comes after the colon of the page's route: as a rule the id of what it shows. */
  param: string | null;
}

type Load = () => Promise<{ default: ComponentType<PageProps> | ComponentType }>;

/**
 * The pages of settings by the names of their routes. Each is loaded when it is first opened. A new page is one file, whose
 * default export draws a `SettingsPage`, and one line here.
 */
export const PAGES: Record<string, Load> = {
  account: () => import('./account/account-page'),
  'account/emails': () => import('./security/emails-page'),
  'account/password': () => import('./security/password-page'),
  'account/two-step': () => import('./security/two-step-page'),
  'account/connections': () => import('./security/connections-page'),
  'account/devices': () => import('./security/devices-page'),
  billing: () => import('./billing/billing-page'),
  'billing/plans': () => import('./billing/plans-page'),
  'extra-usage': () => import('./billing/extra-usage-page'),
  usage: () => import('./usage/usage-page'),
  'usage/request': () => import('./usage/request-page'),
  code: () => import('./computers/code-page'),
  devices: () => import('./computers/computers-page'),
  'devices/computer': () => import('./computers/computer-page'),
  general: () => import('./general/general-page'),
  integrations: () => import('./store/integrations-page'),
  'integrations/server/new': () => import('./store/new-server-page'),
  'integrations/server': () => import('./store/server-page'),
  'integrations/skill/new': () => import('./store/new-skill-page'),
  'integrations/skill': () => import('./store/skill-page'),
  store: () => import('./store/store-page'),
  'store/listing': () => import('./store/listing-page'),
  'store/keys': () => import('./store/keys-page'),
  'store/another-keys': () => import('./store/another-keys-page'),
  'store/installed': () => import('./store/installed-page'),
  memory: () => import('./memory/memory-page'),
  'memory/add': () => import('./memory/add-memory-page'),
  'memory/edit': () => import('./memory/edit-memory-page'),
  'memory/sources': () => import('./memory/sources-page'),
  models: () => import('./models/models-page'),
  'models/pinned': () => import('./models/pinned-models-page'),
  'models/subscription': () => import('./models/subscription-page'),
  personalization: () => import('./personalization/personalization-page'),
};
