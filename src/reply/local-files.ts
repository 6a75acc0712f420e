import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import { sessionLinkOf } from '@/code/sessions/code-session';
import { codeTasksApi } from '@/code/sessions/code-tasks-api';
import { showFile, type ViewerFile } from '@/files/file-viewer';
import { copyWords } from '@/files/text-sharing';
import { tellFailure } from '@/foundation/tell-failure';
import { showAlert } from '@/platform/alert';
import { links } from '@/platform/links';
import { basename, pathKey, type LocalFile } from '@/prose/file-mentions';
import { plainAction } from '@/thread-data/plain-calls';

/** A file that a reply has handed over, with its place on the computer where that is known. */
export interface SavedFile extends ViewerFile {
  path?: string;
}

/** Where the files that a reply names can be found. */
export interface FileSource {
  client: ConvexReactClient;
  threadId: string | null;
  saved?: readonly SavedFile[];
}

/** Shows a file: the copy that the reply handed over, or else the one on the computer of the thread's sessions. */
export function previewFile({ path, line }: LocalFile, { client, threadId, saved = [] }: FileSource) {
  const copy = saved.find((file) => file.path !== undefined && pathKey(file.path) === pathKey(path));
  const load = async () => {
    const file = copy ?? (threadId === null ? null : await plainAction(client, threadId, codeTasksApi.desk.preview, { threadId, path }));
    if (!file) throw new Error('No connected project');
    return { ...file, line };
  };
  showFile({ path, name: basename(path), load });
}

/** Offers what else can be done with a file. */
export function offerFileActions(file: LocalFile, source: FileSource) {
  showAlert(
    basename(file.path),
    file.path,
    [
      { text: 'Preview', onPress: () => previewFile(file, source) },
      { text: 'Copy path', onPress: () => void copyWords(file.path) },
      { text: 'Open in Dovra', onPress: () => void openSessionOfFile(file, source) },
    ],
    { cancelable: true },
  );
}

/** Opens the session that a file belongs to in the coding tool. */
export async function openSessionOfFile({ path }: LocalFile, { client, threadId }: FileSource) {
  if (threadId === null) {
    tellFailure('No connected Dovra project');
    return;
  }
  try {
    await onePress({ name: `session of ${path}`, says: 'Opening Dovra Code…' }, async (isHere) => {
      const link = await plainAction(client, threadId, codeTasksApi.desk.sessionForFile, { threadId, path });
      if (!sessionLinkOf(link)) throw new Error('Invalid session link');
      if (!isHere()) return;
      await links
        .open(link)
        .catch(() => tellFailure('Open Dovra Code on your computer', 'This phone can’t open Dovra Code links.'));
    });
  } catch (error) {
    tellFailure('Couldn’t open Dovra Code', error);
  }
}
