import type { ConvexReactClient } from 'convex/react';

import { fetchProject, type Project } from '@/code/relay/fetch-project';
import { ticketFor } from '@/code/relay/ticket';
import { dropOldest } from '@/foundation/drop-oldest';
import { hasSkia } from '@/platform/capabilities';
import { loadSkia } from '@/platform/skia';

import { drawIconTile } from './draw-icon-tile';
import { iconFolderOf, MOST_ICONS, storeIcon } from './icon-folder';
import { emojiSource, type TilePicture } from './picture-source';
import type { IconWant } from './working-state';

const LOOK_AGAIN_MS = 10 * 60_000;
const LOOK_AGAIN_AFTER_FAILURE_MS = 2 * 60_000;
const GIVE_UP_MS = 15_000;

type Client = Pick<ConvexReactClient, 'mutation'>;
type DrawTile = (picture: TilePicture) => Uint8Array | null;

interface IconFiles {
  /** The address of the folder with the tiles. */
  folder: string;
  want(wants: readonly IconWant[]): void;
  stop(): void;
}

/** Brings the pictures of projects from the person's computers, as tiles in a folder that the activity can read. */
export function startIconFiles(widgetFolder: string | null, client: Client, onChange: () => void): IconFiles | null {
  const folder = iconFolderOf(widgetFolder);
  const draw = folder ? tileDrawing() : null;
  return folder && draw ? iconFiles(folder, draw, client, onChange) : null;
}

function iconFiles(folder: string, draw: DrawTile, client: Client, onChange: () => void): IconFiles {
  /** When each key may be looked up next, the newest last. */
  const nextLooks = new Map<string, number>();
  const queue = new Map<string, IconWant>();
  let isRunning = false;
  let isStopped = false;
  let look: AbortController | undefined;

  function want(wants: readonly IconWant[]) {
    if (isStopped) return;
    for (const wanted of wants) {
      if (queue.has(wanted.key) || (nextLooks.get(wanted.key) ?? 0) > Date.now()) continue;
      nextLooks.delete(wanted.key);
      nextLooks.set(wanted.key, Date.now() + LOOK_AGAIN_MS);
      queue.set(wanted.key, wanted);
    }
    dropOldest(nextLooks, MOST_ICONS);
    void run();
  }

  /** One project after the other, also those that are wanted meanwhile. */
  async function run() {
    if (isRunning) return;
    isRunning = true;
    for (const wanted of queue.values()) {
      queue.delete(wanted.key);
      try {
        await bring(wanted);
      } catch (error) {
        nextLooks.set(wanted.key, Date.now() + LOOK_AGAIN_AFTER_FAILURE_MS);
        if (!/offline|unavailable|abort/i.test(String(error)))
          console.warn('A project picture for the Live Activity couldn’t be brought.', error);
      }
    }
    isRunning = false;
  }

  async function bring({ key, computer, project }: IconWant) {
    look = new AbortController();
    const timer = setTimeout(() => look?.abort(), GIVE_UP_MS);
    try {
      const source = sourceOf(await lookUp(client, computer, project, look.signal));
      if (!isStopped && storeIcon(folder, key, source, draw)) onChange();
    } finally {
      clearTimeout(timer);
    }
  }

  function stop() {
    isStopped = true;
    queue.clear();
    look?.abort();
  }

  return { folder, want, stop };
}

function tileDrawing(): DrawTile | null {
  if (!hasSkia()) return null;
  try {
    const kit = loadSkia();
    return (picture) => drawIconTile(kit, picture);
  } catch (error) {
    console.warn('The Live Activity’s project pictures couldn’t be set up.', error);
    return null;
  }
}

/** Offline a ticket never comes, so the signal must end the wait for it, too. */
function lookUp(client: Client, computer: string, project: string, signal: AbortSignal): Promise<Project> {
  return new Promise((resolve, reject) => {
    signal.addEventListener('abort', () => reject(new Error('The look was aborted.')));
    ticketFor(client, computer)
      .then((ticket) => fetchProject(ticket, project, signal))
      .then(resolve, reject);
  });
}

const sourceOf = ({ face, icon }: Project) => (face?.kind === 'emoji' ? emojiSource(face.emoji) : (icon ?? null));
