import { action, asRead, query } from '@/foundation/backend/reference';

export interface Secret {
  /** What the value is for. */
  key: string;
  value: string;
}

/** What the backend's store offers, and how it is installed. */
export const storeApi = {
  listApps: query('integrationStore:listStore'),
  listSkills: query('skillStore:listStore'),
  latestPicks: query('storePicks:latest'),
  installApp: asRead(
    action<{ id: string; secrets?: readonly Secret[]; another?: true }, { serverId: string }>('integrationStore:install'),
  ),
  installSkill: asRead(action<{ id: string }>('skillStore:install')),
  startOAuth: action<{ id: string }, { authorizationUrl: string }>('mcpOAuthFlow:startOAuth'),
  /** For apps whose sign-in belongs to a service in between. */
  startHostedSignIn: action<{ id: string }, { redirectUrl: string }>('integrationStore:startComposioConnect'),
};
