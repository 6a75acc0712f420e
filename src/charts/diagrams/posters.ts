import { forgetOnSignOut } from '@/foundation/forget-user';
import { posterFiles } from '@/platform/poster-files';

/** A picture of a drawing, shown while no page runs for it. */
interface Poster {
  uri: string;
  /** The look it shows. */
  lookId: string;
}

const MOST_POSTERS = 12;

interface KeptPoster extends Poster {
  isFile: boolean;
}

/** By stage key, the newest last. */
const posters = new Map<string, KeptPoster>();
let count = 0;
let isReady = false;

/** They are made anew where they are needed. */
export function forgetPosters(): void {
  for (const key of [...posters.keys()]) drop(key);
}

forgetOnSignOut('pictures of diagrams', forgetPosters);

/** Keeps a PNG in base64. That of a locked thread is never written to a file. Null when it can't be kept. */
export async function keepPoster(key: string, lookId: string, png: string, locked = false): Promise<Poster | null> {
  let uri: string;
  try {
    uri = locked ? `data:image/png;base64,${png}` : write(key, png);
  } catch {
    return null;
  }
  drop(key);
  posters.set(key, { uri, lookId, isFile: !locked });
  for (const oldest of posters.keys()) {
    if (posters.size <= MOST_POSTERS) break;
    drop(oldest);
  }
  return { uri, lookId };
}

function write(key: string, png: string): string {
  if (!isReady) posterFiles.clear();
  isReady = true;
  return posterFiles.write(`${key}-${++count}`, png);
}

function drop(key: string) {
  const poster = posters.get(key);
  posters.delete(key);
  if (!poster?.isFile) return;
  try {
    posterFiles.remove(poster.uri);
  } catch {
    // The next run empties the folder.
  }
}

/** In any look, unless one is asked for. */
export function posterFor(key: string, lookId?: string): Poster | null {
  const poster = posters.get(key);
  return poster && (lookId === undefined || poster.lookId === lookId) ? { uri: poster.uri, lookId: poster.lookId } : null;
}
