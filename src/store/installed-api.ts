import { final, mutation, query } from '@/foundation/backend/reference';

/** What a person has installed or added, and what can be done with it. */
export const installedApi = {
  listApps: query('integrationStore:listInstalled'),
  listSkills: query('skillStore:listInstalled'),
  listOwnSkills: query('customSkills:listSkills'),
  /** Own skills without their instructions. */
  listOwnSkillNames: query('customSkills:listNames'),
  /** The servers behind installed apps are among them. */
  listServers: query('mcpServers:listServers'),
  setServerEnabled: mutation<{ id: string; enabled: boolean }>('mcpServers:setServerEnabled'),
  removeServer: final(mutation<{ id: string }>('mcpServers:removeServer')),
  setSkillEnabled: mutation<{ installId: string; enabled: boolean }>('skillStore:setInstallEnabled'),
  uninstallSkill: final(mutation<{ installId: string }>('skillStore:uninstall')),
  setOwnSkillEnabled: mutation<{ id: string; enabled: boolean }>('customSkills:setSkillEnabled'),
  removeOwnSkill: final(mutation<{ id: string }>('customSkills:removeSkill')),
  /** Has the backend find out which accounts the apps are signed in to. */
  lookUpAccounts: mutation('integrationAccounts:lookUpMine'),
};
