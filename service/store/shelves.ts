/** What the store offers: three shelves of apps and skills, with every way to sign in. */

type Field = { key: string; label: string };

type Listing = {
  id: string;
  name: string;
  description?: string;
  author?: string;
  verified?: boolean;
  category: string;
  logoUrl?: string;
  /** "oauth", "apiKey" or "none". */
  authMode?: string;
  /** The sign-in page belongs to a service in between. */
  composioConnect?: boolean;
  authFields?: Field[];
  authInstructions?: string;
  multiAccount?: boolean;
  tools?: { name: string }[];
};

const logo = (letter: string, color: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><rect width="64" height="64" rx="14" fill="${color}"/><text x="32" y="45" font-family="sans-serif" font-size="36" font-weight="700" fill="#fff" text-anchor="middle">${letter}</text></svg>`)}`;

const COLORS = ['#c2410c', '#0f766e', '#4d7c0f', '#1d4ed8', '#7e22ce', '#be123c', '#a16207', '#334155'];
const PRODUCTIVITY = 'Productivity';
const TOOLS = 'Developer tools';
const DOCS = 'Docs & knowledge';

const toolsOf = (...names: string[]) => names.map((name) => ({ name }));
const key = (label = 'API key'): Field[] => [{ key: 'API_KEY', label }];

const SPECIAL: Listing[] = [
  {
    id: 'acorn',
    name: 'Acorn Boards',
    description: 'Boards, cards and due dates for small teams.',
    author: 'Acorn',
    verified: true,
    category: PRODUCTIVITY,
    authMode: 'oauth',
    tools: toolsOf('acorn_boards_list_boards', 'create_card', 'move-card', 'search_cards', 'get_user_id', 'delete_card', 'fetch_url', 'add_label', 'send_comment'),
  },
  {
    id: 'almanac',
    name: 'Almanac',
    description: 'Tides, moons and holidays of every country.',
    author: 'Harbour Press',
    category: DOCS,
    authMode: 'none',
    tools: toolsOf('find_tide', 'list_holidays'),
  },
  {
    id: 'anvil',
    name: 'Anvil CI',
    description: 'Builds, tests and releases.',
    author: 'Anvil Works',
    verified: true,
    category: TOOLS,
    authMode: 'apiKey',
    authFields: key(),
    authInstructions: 'Make a key in Anvil under Account, Keys.',
    tools: toolsOf('list_builds', 'run_build', 'download_log'),
  },
  {
    id: 'basalt',
    name: 'Basalt Database',
    description: 'Asks your tables, and never changes them.',
    author: 'Basalt',
    category: TOOLS,
    authMode: 'apiKey',
    authFields: [{ key: 'PROJECT', label: 'Project token' }, { key: 'SECRET', label: 'Secret key' }],
    tools: toolsOf('list_tables', 'query_rows'),
  },
  {
    id: 'beacon',
    name: 'Beacon Mail',
    description: 'Reads, sorts and answers mail, from several mailboxes at once.',
    author: 'Beacon',
    verified: true,
    category: PRODUCTIVITY,
    authMode: 'oauth',
    composioConnect: true,
    multiAccount: true,
    tools: toolsOf('search_mail', 'send_email', 'create_draft', 'list_labels'),
  },
  {
    id: 'bobbin',
    name: 'Bobbin',
    description: 'Time sheets for several employers.',
    author: 'Bobbin',
    category: PRODUCTIVITY,
    authMode: 'apiKey',
    authFields: key('Bobbin key'),
    multiAccount: true,
    tools: toolsOf('list_entries', 'add_entry'),
  },
  { id: 'cairn', name: 'Cairn', description: 'Its logo is broken.', category: DOCS, authMode: 'none', logoUrl: 'data:image/png;base64,broken', tools: toolsOf('ping') },
  { id: 'odd', name: 'Dovetail', category: PRODUCTIVITY },
  {
    id: 'long',
    name: 'Extraordinarily Long-Winded Names of Things Incorporated',
    description: 'A description that goes on for longer than any row has room for, and then still has something to say about how much it has to say.',
    author: 'The Society for the Preservation of Exceptionally Long Names',
    verified: true,
    category: DOCS,
    authMode: 'none',
    tools: toolsOf('list_names'),
  },
  { id: 'calendar', name: 'Calendar', description: 'Knows your days.', category: PRODUCTIVITY, authMode: 'oauth', tools: toolsOf('list_events') },
  { id: 'mail', name: 'Mail', description: 'Reads your mail.', category: PRODUCTIVITY, authMode: 'oauth', tools: toolsOf('send_mail') },
  { id: 'maps', name: 'Maps', description: 'Finds the way.', category: PRODUCTIVITY, authMode: 'apiKey', authFields: key(), tools: toolsOf('find_place') },
  { id: 'notes', name: 'Notes', description: 'Reads and writes your notes.', category: PRODUCTIVITY, authMode: 'none', tools: toolsOf('list_notes') },
  { id: 'photos', name: 'Photos', description: 'Looks through your photos.', category: PRODUCTIVITY, authMode: 'none', tools: toolsOf('search_photos') },
];

const FIRST = ['Fathom', 'Gantry', 'Heather', 'Inkwell', 'Juniper', 'Keel', 'Lantern', 'Meadow', 'Nettle', 'Orchard', 'Pebble', 'Quarry', 'Rook', 'Sextant', 'Thistle'];
const SECOND: [string, string, string][] = [
  ['Desk', 'Keeps tasks and appointments together.', PRODUCTIVITY],
  ['Forge', 'Follows code from the first line to the release.', TOOLS],
  ['Shelf', 'Finds what your team has written down.', DOCS],
];

const MORE = FIRST.flatMap((first) =>
  SECOND.map(([second, description, category]): Listing => ({
    id: `${first}-${second}`.toLowerCase(),
    name: `${first} ${second}`,
    description,
    author: first,
    category,
    authMode: 'none',
    tools: toolsOf('search_items', 'create_item'),
  })),
);

export const APPS: readonly Listing[] = [...SPECIAL, ...MORE].map((app, index) => ({
  logoUrl: app.id === 'odd' ? undefined : logo(app.name.charAt(0), COLORS[index % COLORS.length] ?? '#111'),
  ...app,
}));

const skill = (id: string, name: string, category: string, description?: string) => ({ id, name, description, author: 'Korvu', verified: true, category });

export const SKILLS = [
  skill('minutes', 'Meeting minutes', PRODUCTIVITY, 'Turns notes into decisions and tasks.'),
  skill('review', 'Careful code review', TOOLS, 'Looks for faults first, and for style last.'),
  skill('plain', 'Plain words', DOCS),
  skill('lamps', 'Mending lamps', DOCS, 'Finds the fault in any lamp.'),
  skill('clocks', 'Winding clocks', DOCS, 'Keeps old clocks going.'),
];

/** One of them has left the store. */
export const PICKS = [
  { kind: 'integration', id: 'beacon' },
  { kind: 'integration', id: 'gone' },
  { kind: 'skill', id: 'minutes' },
  { kind: 'integration', id: 'anvil' },
];
