import { compact, record, text } from '@/foundation/readers';
import { distinctByName, type Mentionable } from '@/message/mentions';
import { each } from '@/message/readers/tolerant';

/** Something that a message can name with "@", and what stands beside its name in a list. */
export interface MentionTarget extends Mentionable {
  /** Its logo, as the text of a drawing. */
  mark?: string;
  logoUrl?: string;
  /** Of an attached file. */
  fileType?: string;
  previewUrl?: string;
}

/** The backend's lists of what is installed. One that can't be read counts as empty. */
interface Installed {
  apps: unknown;
  servers: unknown;
  skills: unknown;
  ownSkills: unknown;
}

type Fields = Readonly<Record<string, unknown>>;

/** What can be used now, each name once. */
export const mentionables = ({ apps, servers, skills, ownSkills }: Installed): MentionTarget[] =>
  distinctByName([
    ...targets(apps, (app) => isConnected(app) && facesOf('app', app.serverId, text(app.title) ?? app.name, app)),
    ...targets(
      servers,
      (server) =>
        server.fromStore !== true &&
        isConnected(server) &&
        facesOf('server', server.id, server.name, { description: hostOf(text(server.url)) }),
    ),
    ...targets(skills, (skill) => skill.enabled === true && facesOf('skill', skill.installId, skill.name, skill)),
    ...targets(ownSkills, (skill) => facesOf('own-skill', skill.id, skill.name, { description: skill.description })),
  ]);

const targets = (list: unknown, read: (fields: Fields) => MentionTarget | false | undefined) =>
  each(list, (entry) => read(record(entry) ?? {}) || undefined) ?? [];

const isConnected = ({ enabled, needsReauth, authMode, oauthConnected, composioConnect, composioConnected }: Fields) =>
  enabled === true &&
  needsReauth !== true &&
  (authMode !== 'oauth' || oauthConnected === true) &&
  (composioConnect !== true || composioConnected === true);

function facesOf(kind: Mentionable['kind'], id: unknown, name: unknown, fields: Fields): MentionTarget | undefined {
  if (typeof id !== 'string' || typeof name !== 'string') return undefined;
  const { description, iconSvg, logoUrl } = fields;
  return compact({ id, kind, name, description: text(description), mark: text(iconSvg), logoUrl: text(logoUrl) });
}

/** The address may carry a password before its host. */
export const hostOf = (url: string | undefined) =>
  url && (/^[a-z][a-z\d+.-]*:\/\/(?:[^/?#]*@)?([^/?#]*)/i.exec(url)?.[1] ?? url);
