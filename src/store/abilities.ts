import { text } from '@/foundation/readers';

import { readEach } from './entries';

/** What a tool does in words that people read: "google_drive_list_files" of Google Drive is "List files". */
function titleOf(tool: string, prefix: string): string {
  const words = tool.replace(/[_-]+/g, ' ').trim().toLowerCase();
  const own = words.startsWith(prefix) ? words.slice(prefix.length) : words;
  const title = own.replace(/\bid\b/g, 'ID').replace(/\burl\b/g, 'URL');
  return title.charAt(0).toUpperCase() + title.slice(1);
}

/** What an app can do, from the backend's list of apps. */
export function abilitiesOf(appName: string, listingId: string, apps: unknown): string[] {
  const [tools] = readEach(apps, ({ id, tools }) => (id === listingId ? { list: tools } : null));
  const titles = readEach(tools?.list, ({ name }) => titleOf(text(name) ?? '', `${appName.toLowerCase()} `) || null);
  return [...new Set(titles)];
}
