import { expect, it } from 'vitest';

import { installedItems, listProblem, problemOf } from './installed-items';

const NOTHING = { apps: [], skills: [], ownSkills: [], servers: [] };
const APP = { serverId: 'a', name: 'Mail', enabled: true, authMode: 'oauth', oauthConnected: true };
const SERVER = { id: 's', name: 'Shed', enabled: true, authMode: 'headers' };

it('lists each thing once, and what has loaded when a list fails', () => {
  const lists = {
    apps: [APP],
    skills: new Error('Skills are out'),
    ownSkills: [{ id: 'o', name: 'Haiku', enabled: false }],
    servers: [{ ...SERVER, id: 'a', fromStore: true }, SERVER],
  };
  expect(installedItems(lists).map(({ key }) => key)).toEqual(['app:a', 'custom-skill:o', 'server:s']);
  expect(listProblem(lists)).toBe("Some of what's installed couldn't be loaded. Skills are out");
});

it.each([
  ['app', { oauthConnected: false }, 'Not signed in', 'Connect'],
  ['app', { composioConnect: true }, 'Not signed in', 'Connect'],
  ['app', { authExpiredAt: 5 }, 'Sign-in expired', 'Reconnect'],
  ['app', { lastError: 'Full' }, 'Full', null],
  ['app', { lastError: 'Full', oauthConnected: false }, 'Full', 'Connect'],
  ['app', { authMode: 'apiKey', needsReauth: true }, 'Its key stopped working. Remove it and install it again.', null],
  ['server', { needsReauth: true }, 'Its headers stopped working. Open it to enter new ones.', null],
  ['app', {}, undefined, undefined],
])('tells what keeps an %s with %o from working', (kind, fields, text, action) => {
  const [item] = installedItems(
    kind === 'app' ? { ...NOTHING, apps: [{ ...APP, ...fields }] } : { ...NOTHING, servers: [{ ...SERVER, ...fields }] },
  );
  const problem = problemOf(item!, true);
  expect([problem?.text, problem?.action]).toEqual([text, action]);
});

it.each([
  [{ authExpiredAt: 5 }, { listingId: 'mail', how: 'sign-in' }],
  [{ authMode: 'apiKey' }, { listingId: 'mail', how: 'keys' }],
  [{ authMode: 'none' }, null],
  [{ needsReauth: true }, null],
])('offers another account of an app with %o', (fields, expected) => {
  const app = { ...APP, multiAccount: true, integrationId: 'mail', ...fields };
  expect(installedItems({ ...NOTHING, apps: [app] })[0]?.anotherAccount).toEqual(expected);
});
