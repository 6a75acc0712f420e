/** What everybody finds installed here: things that can be used, things that can't, and one name twice. */

const NOTES = '<svg viewBox="0 0 24 24"><style>.page{fill:#f5b301}</style><path class="page" d="M5 3h10l4 4v14H5z"/><path fill="#fff" d="M8 10h8v2H8zm0 4h8v2H8z"/></svg>';

const app = { enabled: true, authMode: 'none', composioConnect: false, composioConnected: false, oauthConnected: false, needsReauth: false, multiAccount: false };

export const INSTALLED_APPS = [
  { ...app, serverId: 'app-notes', name: 'Notes', title: 'Notes', description: 'Reads and writes your notes', iconSvg: NOTES },
  { ...app, serverId: 'app-calendar', name: 'Calendar', description: 'Knows your days', authMode: 'oauth', oauthConnected: true },
  { ...app, serverId: 'app-mail', name: 'Mail', description: 'Not signed in', authMode: 'oauth' },
  { ...app, serverId: 'app-maps', name: 'Maps', description: 'Sign-in expired', needsReauth: true },
  { ...app, serverId: 'app-photos', name: 'Photos', description: 'Switched off', enabled: false },
];

const server = { enabled: true, authMode: 'headers', oauthConnected: false, needsReauth: false, fromStore: false, headers: [] };

export const SERVERS = [
  { ...server, id: 'app-notes', name: 'Notes', url: 'https://notes.example/mcp', fromStore: true },
  { ...server, id: 'server-workshop', name: 'Workshop', url: 'https://ana:token@workshop.example/mcp' },
  { ...server, id: 'server-attic', name: 'Attic', url: 'https://attic.example/mcp', enabled: false },
];

export const INSTALLED_SKILLS = [
  { installId: 'skill-lamps', name: 'Mending lamps', description: 'Finds the fault in any lamp', enabled: true },
  { installId: 'skill-clocks', name: 'Winding clocks', description: 'Switched off', enabled: false },
];

export const OWN_SKILLS = [
  { id: 'own-haiku', name: 'Haiku', description: 'Answers in three lines', enabled: true },
  { id: 'own-notes', name: 'notes', description: 'Has the name of an app', enabled: true },
];
