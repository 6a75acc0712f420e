import { useConvexAuth } from 'convex/react';
import { useEffect, useMemo } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { number, record, text } from '@/foundation/readers';
import { each } from '@/message/readers/tolerant';
import { installedApi } from '@/store/installed-api';
import { ownServersOf } from '@/store/installed-items';

import { useFormsOf } from '../use-forms-of';
import type { NameEntry } from './limits';
import { endHeadersOfGone } from './use-header-drafts';

export interface SavedHeader {
  key: string;
  /** The backend has a value, which it never gives back. */
  hasValue: boolean;
}

export type AuthMode = 'headers' | 'oauth';

export interface OwnServer {
  id: string;
  name: string;
  url: string;
  authMode: AuthMode;
  headers: readonly SavedHeader[];
  oauthConnected: boolean;
  needsReauth: boolean;
  lastError?: string;
  lastConnectedAt?: number;
}

export interface OwnSkill {
  id: string;
  name: string;
  description: string;
  instructions: string;
}

type Unready = { status: 'loading' } | { status: 'signed-out' } | { status: 'failed'; message: string };

const LOADING: Unready = { status: 'loading' };
const SIGNED_OUT: Unready = { status: 'signed-out' };

function unready(isAuthenticated: boolean, isLoading: boolean, list: unknown): Unready | null {
  if (!isAuthenticated) return isLoading ? LOADING : SIGNED_OUT;
  if (list instanceof Error) return { status: 'failed', message: describeConvexError(list) };
  return list === undefined ? LOADING : null;
}

const toHeader = (entry: unknown): SavedHeader | undefined => {
  const key = text(record(entry)?.key);
  return key ? { key, hasValue: record(entry)?.hasValue === true } : undefined;
};

function toServer(entry: unknown): OwnServer | undefined {
  const server = record(entry) ?? {};
  const id = text(server.id);
  if (!id) return undefined;
  return {
    id,
    name: text(server.name) ?? '',
    url: text(server.url) ?? '',
    authMode: server.authMode === 'oauth' ? 'oauth' : 'headers',
    headers: each(server.headers, toHeader) ?? [],
    oauthConnected: server.oauthConnected === true,
    needsReauth: server.needsReauth === true,
    lastError: text(server.lastError),
    lastConnectedAt: number(server.lastConnectedAt),
  };
}

type OwnServers = Unready | { status: 'ready'; servers: readonly OwnServer[] };

/** The servers that the person has added. */
export function useOwnServers(): OwnServers {
  const { isAuthenticated, isLoading } = useConvexAuth();
  const list = useLiveQuery(installedApi.listServers, {});
  const own = useMemo(
    (): OwnServers =>
      unready(isAuthenticated, isLoading, list) ?? { status: 'ready', servers: each(ownServersOf(list), toServer) ?? [] },
    [isAuthenticated, isLoading, list],
  );
  const servers = own.status === 'ready' ? own.servers : undefined;
  useFormsOf('server', servers);
  useEffect(() => {
    if (servers) endHeadersOfGone(servers);
  }, [servers]);
  return own;
}

function toSkill(entry: unknown): OwnSkill | undefined {
  const skill = record(entry) ?? {};
  const id = text(skill.id);
  if (!id) return undefined;
  return {
    id,
    name: text(skill.name) ?? '',
    description: text(skill.description) ?? '',
    instructions: text(skill.instructions) ?? '',
  };
}

const toInstalledName = (entry: unknown): NameEntry | undefined => {
  const id = text(record(entry)?.installId);
  return id ? { id, name: text(record(entry)?.name) ?? '' } : undefined;
};

type OwnSkills =
  | Unready
  | {
      status: 'ready';
      skills: readonly OwnSkill[];
      /** Those of installed skills too, which an own skill may not take. */
      names: readonly NameEntry[];
    };

/** The skills that the person has written. */
export function useOwnSkills(): OwnSkills {
  const { isAuthenticated, isLoading } = useConvexAuth();
  const own = useLiveQuery(installedApi.listOwnSkills, {});
  const installed = useLiveQuery(installedApi.listSkills, {});
  const all = useMemo((): OwnSkills => {
    const waits = unready(isAuthenticated, isLoading, own);
    if (waits) return waits;
    if (installed === undefined) return LOADING;
    const skills = each(own, toSkill) ?? [];
    return { status: 'ready', skills, names: [...(each(installed, toInstalledName) ?? []), ...skills] };
  }, [isAuthenticated, isLoading, own, installed]);
  useFormsOf('skill', all.status === 'ready' ? all.skills : undefined, 'This skill was removed meanwhile');
  return all;
}
