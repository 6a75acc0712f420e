import { claim, claimNow } from '@/platform/claims';
import { lastingFiles as files } from '@/platform/files';

import { attempt } from './attempt';
import { forgetOnSignOut } from './forget-user';

/**
 * Files of what this run of the app has begun and not ended, for the next one. Each person has a folder, where they are when
 * that person comes back. A run claims what it works on, so that no tab takes over what another one still holds.
 */
export function claimedFiles(folder: string) {
  /** By the name of a file, what lets go of it. */
  const claims = new Map<string, Promise<() => void>>();

  const tried = <T>(work: () => T) => attempt(work, `Couldn't keep or read what is left in ${folder}.`);
  const folderOf = (owner: string) => `${folder}/${encodeURIComponent(owner)}`;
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
    pathOf: (owner: string, name: string) => `${folderOf(owner)}/${name}`,
    namesOf: (owner: string) => tried(() => files.list(folderOf(owner))) ?? [],
    read: (path: string) => tried(() => files.read(path)) ?? null,
    write: (path: string, text: string) => tried(() => files.write(path, text)),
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
