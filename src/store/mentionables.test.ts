import { expect, it } from 'vitest';

import { hostOf, mentionables } from './mentionables';
import { createTargetKeeper } from './target-keeper';

const APP = { serverId: 'a', name: 'Notes 2', title: 'Notes', enabled: true, iconSvg: '<svg/>', description: '' };
const SERVER = { id: 's', name: 'Build', url: 'https://ana:secret@ci.example:8443/mcp', enabled: true, authMode: 'headers' };

it('names what can be used, each name once', () => {
  const targets = mentionables({
    apps: [
      { ...APP, serverId: 'off', title: 'Off', enabled: false },
      { ...APP, serverId: 'old', title: 'Old', needsReauth: true },
      { ...APP, serverId: 'out', title: 'Out', authMode: 'oauth', oauthConnected: false },
      { ...APP, serverId: 'half', title: 'Half', composioConnect: true },
      APP,
      null,
    ],
    servers: [{ ...SERVER, id: 'a', name: 'Notes store', fromStore: true }, SERVER],
    skills: new Error('down'),
    ownSkills: [
      { id: 'o', name: ' notes ' },
      { id: 'p', name: 'Haiku', description: 'Three lines' },
    ],
  });
  expect(targets).toEqual([
    { id: 'a', kind: 'app', name: 'Notes', mark: '<svg/>' },
    { id: 's', kind: 'server', name: 'Build', description: 'ci.example:8443' },
    { id: 'p', kind: 'own-skill', name: 'Haiku', description: 'Three lines' },
  ]);

  const keep = createTargetKeeper();
  expect(keep(structuredClone(targets))).toBe(keep(targets));
  expect(keep()).toEqual(targets);
});

it.each([
  ['https://a@b@host.example?x', 'host.example'],
  ['http://host/path@2', 'host'],
  ['stdio', 'stdio'],
])('shows of %s only %s', (url, host) => expect(hostOf(url)).toBe(host));
