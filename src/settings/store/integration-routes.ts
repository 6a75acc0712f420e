import { routeOf } from '@/kit/pages/routes';
import type { InstalledItem } from '@/store/installed-items';

/** The pages of what a person adds. */
export const INTEGRATION_ROUTES = {
  newServer: 'integrations/server/new',
  server: 'integrations/server',
  newSkill: 'integrations/skill/new',
  skill: 'integrations/skill',
} as const;

/** The own page of an installed item. What comes from the store has none. */
export function pageOf({ kind, id }: Pick<InstalledItem, 'kind' | 'id'>): string | null {
  if (kind === 'server') return routeOf(INTEGRATION_ROUTES.server, id);
  return kind === 'custom-skill' ? routeOf(INTEGRATION_ROUTES.skill, id) : null;
}
