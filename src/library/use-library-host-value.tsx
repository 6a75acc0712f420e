import { useConvex } from 'convex/react';
import { useEffect, useMemo, useRef, useState, type ReactNode } from 'react';

import { noteMove } from '@/app-state/place';
import { threadHost } from '@/app-state/thread-host';
import { keyOf } from '@/attachments/library-api';
import { pickOf } from '@/attachments/pick-of';
import { rejectionNotice } from '@/attachments/rejection-notice';
import { AFTER_SYSTEM_MENU_MS } from '@/billing/notices/after-sheet';
import { tellFailure } from '@/foundation/tell-failure';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useToday } from '@/foundation/use-today';
import { afterFullPage } from '@/platform/full-page';
import { useThreadSummaries } from '@/thread-data/thread-summaries';
import { useFolderList } from '@/thread-data/use-folder-list';

import { createLibraryActions } from './actions';
import { projectOf } from './folder';
import { newFolderBy, type LeaveOptions, type LibraryHost } from './host';
import type { LibraryItem } from './item';
import { createLiveItems, requestFor, type OpenRequest } from './live-items';
import { useLibraryFolders } from './use-folders';
import { LibraryViewer } from './viewer/library-viewer';

interface Options {
  picking: boolean;
  /** Closes the screen, where leaving for a chat is to do so. */
  close?: () => void;
  askName: LibraryHost['askName'];
}

const NONE: ReadonlySet<string> = new Set();

/** For a screen with things of the library: what it provides as their host, and the viewer to draw above them. */
export function useLibraryHostValue({ picking, close, askName: ask }: Options): { host: LibraryHost; viewer: ReactNode } {
  const client = useConvex();
  const { folders } = useLibraryFolders();
  const projects = useFolderList().folders;
  const emptyProjects = useMemo(() => {
    const withFolder = new Set(folders.map(projectOf));
    return projects?.filter(({ id }) => !withFolder.has(id)) ?? [];
  }, [folders, projects]);
  const threads = useThreadSummaries();
  const today = useToday();
  const threadTitles = useMemo(
    () => new Map(threads?.map(({ id, title }) => [id, title || 'Untitled thread'] as const)),
    [threads],
  );

  const [live] = useState(createLiveItems);
  const actions = useMemo(() => createLibraryActions(client, live.change), [client, live]);
  const [opened, setOpened] = useState<{ request: OpenRequest; count: number } | null>(null);
  const [attached, setAttached] = useState(NONE);

  const open = useSteadyCallback((item: LibraryItem, list: readonly LibraryItem[], listId?: string) => {
    noteMove();
    const request = requestFor(item, list, listId);
    live.follow(request);
    setOpened((last) => ({ request, count: (last?.count ?? 0) + 1 }));
  });
  const closeViewer = useSteadyCallback(() => {
    noteMove();
    setOpened(null);
    live.forget();
  });

  const isLeaving = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const leave = (step: () => void, { fromMenu = false }: LeaveOptions = {}) => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    const go = () => {
      step();
      const hadViewer = opened !== null;
      closeViewer();
      if (!close) isLeaving.current = false;
      else if (hadViewer) afterFullPage(close);
      else close();
    };
    if (fromMenu) timer.current = setTimeout(go, AFTER_SYSTEM_MENU_MS);
    else go();
  };
  const openChat = useSteadyCallback((threadId: string, options?: LeaveOptions) =>
    leave(() => threadHost()?.openThread(threadId), options),
  );
  const openProject = useSteadyCallback((projectId: string, options?: LeaveOptions) =>
    leave(() => threadHost()?.openProject(projectId), options),
  );
  const askAbout = useSteadyCallback((item: LibraryItem, options?: LeaveOptions) => {
    const pick = pickOf(item);
    if (pick) leave(() => threadHost()?.askAbout(pick), options);
  });

  const attach = useSteadyCallback((item: LibraryItem) => {
    const pick = pickOf(item);
    if (!pick) return;
    const refused = rejectionNotice(threadHost()?.attachFromLibrary([pick]) ?? []);
    if (refused) tellFailure('Couldn’t attach it', refused.message);
    else setAttached((keys) => new Set([...keys, keyOf(item)]));
  });

  const askName = useSteadyCallback(ask);
  const newFolder = useSteadyCallback(() => newFolderBy(ask, actions));

  const { note: noteItems } = live;
  const leaving = { openChat, openProject, askAbout };
  const host = { picking, folders, emptyProjects, threadTitles, today, actions, open, noteItems, ...leaving, attach, attached, askName, newFolder };
  const viewer = opened && (
    <LibraryViewer key={opened.count} host={host} request={opened.request} live={live} onClosed={closeViewer} />
  );
  return { host, viewer };
}
