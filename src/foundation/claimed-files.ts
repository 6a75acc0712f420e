import { claim, claimNow } from '@/platform/claims';
import { lastingFiles as files } from '@/platform/files';

import { attempt } from './attempt';
import { forgetOnSignOut } from './forget-user';

/** Every folder with things that wait for their person. */
const FOLDERS = ['begun-v1', 'locked-writing-v1', 'outbox-v1', 'wishes-v1'] as const;

const folderOf = (folder: string, owner: string) => `${folder}/${encodeURIComponent(owner)}`;

/** An empty file for each person whose account is gone. Other tabs may still hold what they would write for them. */
const GONE = 'gone-v1';
const isGone = (owner: string) => files.read(folderOf(GONE, owner)) !== null;

/** Nobody comes back for what is kept for this person, now or later. */
export function forgetForGood(owner: string): void {
  attempt(() => files.write(folderOf(GONE, owner), ''));
  for (const folder of FOLDERS) attempt(() => files.removeFolder(folderOf(folder, owner)));
}

/**
 * Files of what this run of the app has begun and not ended, for the next one. Each person has a folder, where they are when
 * that person comes back. A run claims what it works on, so that no tab takes over what another one still holds.
 */
export function claimedFiles(folder: (typeof FOLDERS)[number]) {
  /** By the name of a file, what lets go of it. */
  const claims = new Map<string, Promise<() => void>>();

  const tried = <T>(work: () => T) => attempt(work, `Couldn't keep or read what is left in ${folder}.`);
  const hold = (name: string) => void claims.set(name, claim(name));
  /** Leaves it to the next run, or to the next look at what is left. */
  function letGo(name: string) {
    void claims.get(name)?.then((end) => end());
    claims.delete(name);
  }
  forgetOnSignOut(`claims in ${folder}`, () => [...claims.keys()].forEach(letGo));

  return {
    hold,
    letGo,
    isHeld: (name: string) => claims.has(name),
    pathOf: (owner: string, name: string) => `${folderOf(folder, owner)}/${name}`,
    namesOf: (owner: string) => tried(() => files.list(folderOf(folder, owner))) ?? [],
    read: (path: string) => tried(() => files.read(path)) ?? null,
    write: (path: string, text: string) =>
      tried(() => {
        if (!isGone(decodeURIComponent(path.split('/')[1]!))) files.write(path, text);
      }),
    remove: (path: string) => tried(() => files.remove(path)),

    /** Holds a file that this run doesn't hold yet, once no other does, and then calls `take`, unless the person has left. */
    takeOver(name: string, take: () => void) {
      if (claims.has(name)) return;
      hold(name);
      const claimed = claims.get(name);
      void claimed?.then(() => {
        if (claims.get(name) === claimed) take();
      });
    },

    /** The same for what may as well stay with another run: that one is left alone for as long as it lasts. */
    takeFree(name: string, take: () => void) {
      if (claims.has(name)) return;
      const claimed: Promise<() => void> = claimNow(name).then((end) => {
        const isWanted = claims.get(name) === claimed;
        if (isWanted && end) take();
        if (isWanted && !end) claims.delete(name);
        return end ?? (() => {});
      });
      claims.set(name, claimed);
    },
  };
}
