/** The name of a page, with a colon and what it shows when that is one of many. */
export const routeOf = (name: string, param?: string | null): string => (param ? `${name}:${param}` : name);

export function parseRoute(route: string): { name: string; param: string | null } {
  const colon = route.indexOf(':');
  if (colon < 0) return { name: route, param: null };
  return { name: route.slice(0, colon), param: route.slice(colon + 1) || null };
}

/** The sections of settings, in the order in which their pages are declared. */
export const SECTION_LABELS = {
  account: 'Profile',
  billing: 'Billing',
  usage: 'Usage',
  'extra-usage': 'Extra usage',
  general: 'General',
  personalization: 'Personalization',
  models: 'Models',
  memory: 'Memory',
  integrations: 'Integrations',
  devices: 'Devices',
  code: 'Code',
} as const;

export type SettingsSection = keyof typeof SECTION_LABELS;

export const isSettingsSection = (value: unknown): value is SettingsSection =>
  typeof value === 'string' && Object.hasOwn(SECTION_LABELS, value);

export const STORE_ROUTES = {
  store: 'store',
  listing: 'store/listing',
  keys: 'store/keys',
  anotherKeys: 'store/another-keys',
  installed: 'store/installed',
} as const;

export const PLANS_ROUTE = routeOf('billing/plans');
