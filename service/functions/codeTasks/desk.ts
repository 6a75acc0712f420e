import { v } from 'convex/values';

import { action } from '../../backend/functions';

/** The files of a computer that a thread works on, by path. None is read from this machine. */
const FILES: Readonly<Record<string, string>> = {
  '/Users/ana/projects/open-workshop/src/server/settings.ts': `import { readFileSync } from 'node:fs';

const defaults = JSON.parse(readFileSync('config/default.json', 'utf8'));

export const settings = { ...defaults, port: Number(process.env.PORT ?? defaults.port) };
`,
  '/Users/ana/projects/open-workshop/config/default.json': '{ "port": 8080 }\n',
};

const place = { threadId: v.string(), path: v.string() };

export const preview = action(place, ({ transact }, { path }) =>
  transact(({ files }) => {
    if (!Object.hasOwn(FILES, path)) return null;
    const bytes = Buffer.from(FILES[path] ?? '');
    return { name: path.split('/').at(-1), type: 'text/plain', size: bytes.length, url: files.url(files.store('text/plain', bytes)) };
  }),
);

/** Sessions open in the coding tool, but for one file that answers a link which the app has to refuse. */
export const sessionForFile = action(place, (_, { path }) => (path.endsWith('.md') ? 'https://example.com/threads/1' : 'dovracode://threads/1'));
