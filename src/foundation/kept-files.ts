import { cacheFiles } from '@/platform/files';

import { attempt } from './attempt';
import { forgetOnSignOut } from './forget-user';

/**
 * JSON files that hold the last known backend data and what the backend doesn't have yet, all in one folder that is
 * deleted when the signed-in user changes. No failure is thrown at the callers. Writes are done when they return: none
 * can bring a former user's data back after the folder was deleted.
 */
const FOLDER = 'kept-v1';
const ENDING = '.json';

const pathOf = (name: string) => `${FOLDER}/${name}${ENDING}`;

export const readKeptText = (name: string): string | undefined =>
  attempt(() => cacheFiles.read(pathOf(name))) ?? undefined;

/** The parsed JSON, or undefined when there is no such file or it is damaged. */
export function readKeptFile(name: string): unknown {
  const text = readKeptText(name);
  return text === undefined ? undefined : attempt(() => JSON.parse(text));
}

/** Undefined for what has no JSON form. */
export const jsonOf = (value: unknown): string | undefined => attempt(() => JSON.stringify(value));

/** Whether the text will be there at the next start. */
export const writeKeptFile = (name: string, text: string): boolean => isDone(() => cacheFiles.write(pathOf(name), text));

/** For large copies of what the backend has: they make room for everything else. */
export const writeKeptCopy = (name: string, text: string): boolean =>
  isDone(() => cacheFiles.writeCopy(pathOf(name), text));

export const keptFileNames = (): string[] =>
  (attempt(() => cacheFiles.list(FOLDER)) ?? []).map((file) => file.slice(0, -ENDING.length));

export function deleteKeptFile(name: string): void {
  attempt(() => cacheFiles.remove(pathOf(name)));
}

export function deleteEveryKeptFile(): void {
  attempt(() => cacheFiles.removeFolder(FOLDER));
}

forgetOnSignOut('kept files', deleteEveryKeptFile, 'last');

const isDone = (work: () => void): boolean =>
  attempt(() => {
    work();
    return true;
  }) ?? false;
