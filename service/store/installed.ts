import { keptList } from './kept-list';

type InstalledApp = {
  id: string;
  name: string;
  title?: string;
  description?: string;
  iconSvg?: string;
  logoUrl?: string;
  enabled: boolean;
  authMode: string;
  composioConnect: boolean;
  composioConnected: boolean;
  oauthConnected: boolean;
  needsReauth: boolean;
  multiAccount: boolean;
  /** The listing that it came from. */
  integrationId?: string;
  account?: string;
};

export type Server = {
  id: string;
  name: string;
  url: string;
  enabled: boolean;
  authMode: string;
  /** Of a header's value nothing is kept but that there is one. */
  headers: { key: string; hasValue: boolean }[];
  oauthConnected: boolean;
  needsReauth: boolean;
  lastError?: string;
  lastConnectedAt?: number;
};

// What everybody finds here: things that can be used, things that can't, and one name twice.

const NOTES = '<svg viewBox="0 0 24 24"><style>.page{fill:#f5b301}</style><path class="page" d="M5 3h10l4 4v14H5z"/><path fill="#fff" d="M8 10h8v2H8zm0 4h8v2H8z"/></svg>';

const app = (integrationId: string, about: Partial<InstalledApp> & { name: string }): InstalledApp => ({
  ...{ id: `app-${integrationId}`, integrationId, enabled: true, authMode: 'none' },
  ...{ composioConnect: false, composioConnected: false, oauthConnected: false, needsReauth: false, multiAccount: false },
  ...about,
});

export const apps = keptList<InstalledApp>('installedApps', [
  app('notes', { name: 'Notes', title: 'Notes', description: 'Reads and writes your notes', iconSvg: NOTES }),
  app('calendar', { name: 'Calendar', description: 'Knows your days', authMode: 'oauth', oauthConnected: true }),
  app('mail', { name: 'Mail', description: 'Not signed in', authMode: 'oauth' }),
  app('maps', { name: 'Maps', description: 'Sign-in expired', needsReauth: true }),
  app('photos', { name: 'Photos', description: 'Switched off', enabled: false }),
]);

const server = { enabled: true, authMode: 'headers', oauthConnected: false, needsReauth: false, headers: [] };

export const servers = keptList<Server>('ownServers', [
  { ...server, id: 'server-workshop', name: 'Workshop', url: 'https://ana:token@workshop.example/mcp' },
  { ...server, id: 'server-attic', name: 'Attic', url: 'https://attic.example/mcp', enabled: false },
]);

export const skills = keptList<{ id: string; name: string; description?: string; enabled: boolean; skillId: string }>('installedSkills', [
  { id: 'skill-lamps', skillId: 'lamps', name: 'Mending lamps', description: 'Finds the fault in any lamp', enabled: true },
  { id: 'skill-clocks', skillId: 'clocks', name: 'Winding clocks', description: 'Switched off', enabled: false },
]);

export const ownSkills = keptList<{ id: string; name: string; description: string; instructions: string; enabled: boolean }>('ownSkills', [
  { id: 'own-haiku', name: 'Haiku', description: 'Answers in three lines', instructions: 'Answers in three lines.', enabled: true },
  { id: 'own-notes', name: 'notes', description: 'Has the name of an app', instructions: 'Has the name of an app.', enabled: true },
]);

export const isConnected = ({ authMode, oauthConnected, composioConnect, composioConnected, needsReauth }: InstalledApp) =>
  !needsReauth && (composioConnect ? composioConnected : authMode !== 'oauth' || oauthConnected);
