import { INSTALLED_APPS, INSTALLED_SKILLS, OWN_SKILLS, SERVERS } from '../chat/installed';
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

const seededApps = INSTALLED_APPS.map(({ serverId, ...app }) => ({ ...app, id: serverId, integrationId: serverId.replace('app-', '') }));

export const apps = keptList<InstalledApp>('installedApps', seededApps);
export const servers = keptList<Server>('ownServers', SERVERS.filter(({ fromStore }) => !fromStore));
export const skills = keptList<{ id: string; name: string; description?: string; enabled: boolean; skillId: string }>(
  'installedSkills',
  INSTALLED_SKILLS.map(({ installId, ...skill }) => ({ ...skill, id: installId, skillId: installId.replace('skill-', '') })),
);
export const ownSkills = keptList<{ id: string; name: string; description: string; instructions: string; enabled: boolean }>(
  'ownSkills',
  OWN_SKILLS.map((skill) => ({ ...skill, instructions: `${skill.description}.` })),
);

export const isConnected = ({ authMode, oauthConnected, composioConnect, composioConnected, needsReauth }: InstalledApp) =>
  !needsReauth && (composioConnect ? composioConnected : authMode !== 'oauth' || oauthConnected);
