import { download } from './page/download';
import type { saveFile as phone } from './save-file';

/** A browser names what it downloads from elsewhere after its address, so the page fetches it first. */
export const saveFile = (async ({ url, name }) => {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`The file answered with status ${answer.status}.`);
  download(await answer.blob(), name);
}) satisfies typeof phone;
