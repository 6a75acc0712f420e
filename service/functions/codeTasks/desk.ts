import { v } from 'convex/values';

import { action } from '../../backend/functions';
import { fileAt } from '../../computer/files';

const place = { threadId: v.string(), path: v.string() };

export const preview = action(place, ({ transact }, { path }) =>
  transact(({ files }) => {
    const file = fileAt(path);
    if (!file) return null;
    const bytes = Buffer.from(file.text);
    return { name: path.split('/').at(-1), type: file.type, size: bytes.length, url: files.url(files.store(file.type, bytes)) };
  }),
);

/** Sessions open in the coding tool, but for one file that answers a link which the app has to refuse. */
export const sessionForFile = action(place, (_, { path }) => (path.endsWith('.md') ? 'https://example.com/threads/1' : 'dovracode://threads/1'));
