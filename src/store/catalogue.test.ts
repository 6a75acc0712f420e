import { ConvexError } from 'convex/values';
import { expect, it } from 'vitest';

import { abilitiesOf } from './abilities';
import { catalogueOf, type StoreState } from './catalogue';
import { searchEntries } from './search-entries';

const APP = { id: 'a', name: 'Drive', category: 'Productivity', installedConnected: false, installedServerId: null };

const ready = (state: StoreState) => {
  if (state.status !== 'ready') throw new Error(`The store is ${state.status}`);
  return state;
};
const entryOf = (row: object) => ready(catalogueOf({ apps: [{ ...APP, ...row }], skills: [], picks: null })).entries[0];

it.each([
  [{ authMode: 'apiKey', composioConnect: true }, { auth: 'oauth', hosted: true }],
  [{ authMode: 'apiKey', authInstructions: '  ' }, { auth: 'key', instructions: null }],
  [{ authMode: 'bearer' }, { auth: 'none', hosted: false }],
  [{ installedServerId: 's' }, { installed: false, unfinished: true, accountCount: 0 }],
  [{ installedServerId: 's', installedConnected: true }, { installed: true, unfinished: false, accountCount: 1 }],
  [{ authFields: 7, description: 3 }, { fields: [], description: '' }],
])('reads an app with %o', (row, entry) => expect(entryOf(row)).toMatchObject(entry));

it('lists by name what can be shown, and the picks that are still there', () => {
  const answers = {
    apps: [{ ...APP, name: 'Überfahrt' }, { id: 'nameless' }, null, { ...APP, id: 'b', name: 'Zebra' }],
    skills: [{ id: 'a', name: 'minutes' }],
    picks: { picks: [{ kind: 'skill', id: 'a' }, { kind: 'integration', id: 'gone' }, { kind: 'integration', id: 'a' }] },
  };
  const { entries, picks } = ready(catalogueOf(answers));
  expect(entries.map(({ id }) => id)).toEqual(['skill:a', 'app:a', 'app:b']);
  expect(picks.map(({ id }) => id)).toEqual(['skill:a', 'app:a']);

  const next = ready(catalogueOf({ ...answers, apps: structuredClone(answers.apps), picks: new Error('down') }));
  expect(next.picks).toEqual([]);
  expect(next.entries[1]).toBe(entries[1]);
});

it('waits for every answer, and tells of failed lists', () => {
  expect(catalogueOf({ apps: [], skills: [], picks: undefined }).status).toBe('loading');
  const failed = new ConvexError('The store is being restocked.');
  expect(catalogueOf({ apps: undefined, skills: failed, picks: undefined })).toEqual({
    status: 'failed',
    message: 'The store is being restocked.',
  });
});

it('names what an app can do', () => {
  const tools = ['google_drive_list_files', 'list-channels', 'LIST CHANNELS', 'get_user_id', 'fetch_url', '__', 'google_drive'];
  const apps = [{ id: 'other', tools: [{ name: 'ping' }] }, { id: 'drive', tools: [...tools.map((name) => ({ name })), null] }];
  expect(abilitiesOf('Google Drive', 'drive', apps)).toEqual([
    'List files',
    'List channels',
    'Get user ID',
    'Fetch URL',
    'Google drive',
  ]);
  expect(abilitiesOf('Dovetail', 'odd', [{ id: 'odd' }])).toEqual([]);
});

it.each([
  ['drive', ['Drive', 'Google Drive', 'Overdrive', 'Files']],
  ['RÉSUMÉ', ['Resume']],
  ['google files', ['Files', 'Google Drive']],
  ['  ', ['Drive', 'Files', 'Google Drive', 'Overdrive', 'Resume']],
])('finds %j', (query, names) => {
  const rows = [
    { name: 'Drive' },
    { name: 'Files', description: 'Those of a drive', author: 'Google' },
    { name: 'Google Drive', description: 'Your files' },
    { name: 'Overdrive' },
    { name: 'Resume' },
  ];
  const apps = rows.map((row) => ({ ...APP, id: row.name, ...row }));
  const { entries } = ready(catalogueOf({ apps, skills: [], picks: null }));
  expect(searchEntries(entries, query).map(({ name }) => name)).toEqual(names);
});
