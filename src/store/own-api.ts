import { action, final, mutation } from '@/foundation/backend/reference';

/** Without a value the backend keeps the one that it has under this name. */
export interface HeaderInput {
  key: string;
  value?: string;
}

interface ServerFields {
  name: string;
  url: string;
  headers: readonly HeaderInput[];
}

interface SkillFields {
  name: string;
  instructions: string;
}

/** For the servers and skills that a person adds. */
export const ownApi = {
  addServer: mutation<ServerFields & { authMode: 'headers' | 'oauth' }, string>('mcpServers:addServer'),
  updateServer: mutation<ServerFields & { id: string }>('mcpServers:updateServer'),
  testConnection: action<{ id?: string; url: string; headers: readonly HeaderInput[] }>('mcpServers:testConnection'),
  disconnectServer: final(mutation<{ id: string }>('mcpOAuthFlow:disconnectOAuth')),
  addSkill: mutation<SkillFields & { description?: string }>('customSkills:addSkill'),
  updateSkill: mutation<SkillFields & { id: string; description: string }>('customSkills:updateSkill'),
};
