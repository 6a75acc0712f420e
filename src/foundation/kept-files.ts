import { cacheFiles } from '@/platform/files';

import { forgetOnSignOut } from './forget-user';

/**
 * JSON files that hold the last known backend data, all in one folder that is deleted when the signed-in user changes.
 * They are copies, so no failure reaches the callers. Writes are done when they return: none can bring a former
 * user's data back after the folder was deleted.
 */
const FOLDER = 'kept-v1';

const pathOf = (name: string) => `${FOLDER}/${name}.json`;

/** The parsed JSON, or undefined when there is no such file or it is damaged. */
export function readKeptFile(name: string): unknown {
  return attempt(() => {
    const text = cacheFiles.read(pathOf(name));
    return text === null ? undefined : JSON.parse(text);
  });
}

export function writeKeptFile(name: string, text: string): void {
  attempt(() => cacheFiles.write(pathOf(name), text));
}

export function deleteKeptFile(name: string): void {
  attempt(() => cacheFiles.remove(pathOf(name)));
}

export function deleteEveryKeptFile(): void {
  attempt(() => cacheFiles.removeFolder(FOLDER));
}

forgetOnSignOut('kept files', deleteEveryKeptFile, 'last');

function attempt<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch {
    return undefined;
  }
}
