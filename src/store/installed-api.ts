import { query } from '@/foundation/backend/reference';

/** The backend's lists of what a person has installed or added. */
export const installedApi = {
  listApps: query('integrationStore:listInstalled'),
  listSkills: query('skillStore:listInstalled'),
  /** Own skills without their instructions. */
  listOwnSkillNames: query('customSkills:listNames'),
  /** The servers behind installed apps are among them. */
  listServers: query('mcpServers:listServers'),
};
