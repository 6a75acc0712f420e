import { useConvex } from 'convex/react';
import { useMemo, useRef, useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { onLine } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { jsonEqual } from '@/foundation/json-equal';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';

import { readVersions, readWholeVersion, type Version, type WholeVersion } from './version';

export interface Versions {
  /** Newest first. Undefined until it was asked for and is there. */
  list: readonly Version[] | Error | undefined;
  /** Begins to follow the list. */
  ask: () => void;
  /** The earlier version on view; null while it is the latest. */
  shown: WholeVersion | null;
  show: (version: Version) => void;
  showLatest: () => void;
  restoring: boolean;
  /** Makes the version on view the latest. */
  restore: () => void;
}

const CANT_OPEN = "Couldn't open that version";
const CANT_RESTORE = "Couldn't restore that version";

/** The versions of a document or a page, and the one that is looked at. */
export function useVersions(kind: 'document' | 'html', id: string): Versions {
  const client = useConvex();
  const [isAsked, setAsked] = useState(false);
  const [shown, setShown] = useState<WholeVersion | null>(null);
  const { busy: restoring, run, isShown: isOpen } = useTask();
  const list = useVersionList(kind, id, isAsked);

  const request = useRef(0);

  const show = async ({ id: versionId }: Version) => {
    const mine = ++request.current;
    const isWanted = () => isOpen.current && request.current === mine;
    try {
      const version = readWholeVersion(await onLine(client, () => client.query(threadApi.versions.get, { versionId })));
      if (!isWanted()) return;
      if (version) setShown(version);
      else tellFailure(CANT_OPEN, "It isn't there any more.");
    } catch (error) {
      if (isWanted()) tellFailure(CANT_OPEN, error);
    }
  };

  const restore = async () => {
    if (!shown) return;
    try {
      await client.mutation(threadApi.versions.restore, { versionId: shown.id });
      if (isOpen.current) setShown((current) => (current?.id === shown.id ? null : current));
    } catch (error) {
      tellFailure(CANT_RESTORE, error);
    }
  };

  return {
    list,
    ask: () => setAsked(true),
    shown,
    show: (version) => void show(version),
    showLatest() {
      request.current++;
      setShown(null);
    },
    restoring,
    restore: () => void run(restore),
  };
}

/** Stays the same object as long as its content does, and comes back after a failure. */
function useVersionList(kind: 'document' | 'html', id: string, isAsked: boolean) {
  const thing = kind === 'document' ? { documentId: id } : { htmlId: id };
  const answer = useLiveQuery(threadApi.versions.list, isAsked ? { thing } : null);
  const fresh = useMemo(() => (answer === undefined || answer instanceof Error ? undefined : readVersions(answer)), [answer]);
  const [kept, setKept] = useState(fresh);
  if (fresh && fresh !== kept && !jsonEqual(fresh, kept)) setKept(fresh);
  return answer instanceof Error ? answer : kept;
}
