import { useConvex, type ConvexReactClient } from 'convex/react';
import type { OptimisticLocalStore } from 'convex/browser';
import { useEffect, useMemo } from 'react';

import { useDeploymentFeatures } from '@/foundation/backend/deployment-features';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { compact, record } from '@/foundation/readers';
import { createStore, useStore, useStorePart } from '@/foundation/store';
import { jsonEqual } from '@/foundation/json-equal';
import { tellFailure } from '@/foundation/tell-failure';
import { marked } from '@/message/readers/tolerant';

import type { Computer } from './computer';
import { devicesApi } from './devices-api';
import { chosenForDraft, draftComputer, pickDraftComputer } from './draft-computer';
import { useDevices } from './use-devices';

/** The computer that a thread uses. */
export interface ThreadComputer {
  deviceId: string;
  name: string;
  online: boolean;
  cloud?: true;
}

type Known = ReadonlyMap<string, ThreadComputer | null>;

const MOST_KNOWN = 60;

/** What threads were last seen to use, so that it shows at once. Null: none. */
const known = createStore<Known>(new Map());
forgetOnSignOut('the computers of threads', () => known.set(new Map()));

function remember(threadId: string, computer: ThreadComputer | null) {
  known.set((before) => {
    const last = before.get(threadId);
    if (last !== undefined && jsonEqual(last, computer)) return before;
    const after = new Map(before);
    after.delete(threadId);
    after.set(threadId, computer);
    dropOldest(after, MOST_KNOWN);
    return after;
  });
}

function toThreadComputer(answer: unknown): ThreadComputer | null {
  const fields = record(answer);
  if (typeof fields?.deviceId !== 'string' || typeof fields.name !== 'string') return null;
  const { deviceId, name, online, cloud } = fields;
  return compact({ deviceId, name, online: online === true, cloud: marked(cloud) });
}

/** The computer that a thread uses; without a thread, the one that the next new chat will use. */
export function useThreadComputer(threadId: string | null): ThreadComputer | null {
  const { devices: areOffered } = useDeploymentFeatures();
  const answer = useLiveQuery(devicesApi.computer.forThread, areOffered && threadId !== null ? { threadId } : null);
  const isAnswered = answer !== undefined && !(answer instanceof Error);
  const live = useMemo(() => (isAnswered ? toThreadComputer(answer) : null), [isAnswered, answer]);
  useEffect(() => {
    if (isAnswered && threadId !== null) remember(threadId, live);
  }, [isAnswered, threadId, live]);

  const last = useStorePart(known, (computers) => (threadId === null ? undefined : computers.get(threadId)));
  const ofDraft = useComputerOfDraft();
  if (!areOffered) return null;
  if (threadId === null) return ofDraft;
  return isAnswered ? live : (last ?? null);
}

/** The chosen computer as it is now, as long as it is linked. */
function useComputerOfDraft(): ThreadComputer | null {
  const draft = useStore(chosenForDraft);
  const { computers } = useDevices();
  return useMemo(() => {
    const found = draft && computers.find(({ id }) => id === draft.deviceId);
    return found ? compact({ deviceId: found.id, name: found.name, online: found.online, cloud: found.cloud }) : null;
  }, [draft, computers]);
}

/** To be called when a new chat has begun on a computer. */
export function noteStartedOn(threadId: string, computer: ThreadComputer): void {
  remember(threadId, computer);
  if (draftComputer()?.deviceId === computer.deviceId) pickDraftComputer(null);
}

/** Lets a thread use a computer, or none. Failures are told here. */
export function useComputerSwitch() {
  const client = useConvex();
  return useMemo(() => computerSwitch(client), [client]);
}

const computerSwitch = (client: Pick<ConvexReactClient, 'mutation'>) => ({
  start(threadId: string, computer: Computer): void {
    const { id: deviceId, name, platform, online, cloud } = computer;
    const optimisticUpdate = showAs(threadId, compact({ deviceId, name, platform, online, cloud }));
    client
      .mutation(devicesApi.computer.start, { threadId, deviceId }, { optimisticUpdate })
      .catch(tell(`Couldn't use ${name}`));
  },
  stop(threadId: string): void {
    client
      .mutation(devicesApi.computer.stop, { threadId }, { optimisticUpdate: showAs(threadId, null) })
      .catch(tell("Couldn't stop using this computer"));
  },
});

const showAs = (threadId: string, computer: object | null) => (store: OptimisticLocalStore) =>
  store.setQuery(devicesApi.computer.forThread, { threadId }, computer);

const tell = (title: string) => (error: unknown) => {
  tellFailure(title, error);
};
