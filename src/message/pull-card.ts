import { compact, record } from '@/foundation/readers';

import type { PullPlace } from './pull-place';
import { isWebAddress, marked, oneOf } from './readers/tolerant';

/** The record of a pull request that a code session opened, as replies carry it. */
export interface PullCard extends PullPlace {
  computerId: string;
  projectId: string;
  title: string;
  url: string;
  state: 'open' | 'draft' | 'closed' | 'merged';
  /** Made from a link that a session reported, not from the host's own record. */
  reported?: true;
  head?: string;
  base?: string;
  additions?: number;
  deletions?: number;
}

/** The same for cards of one pull request on one computer. */
export const pullKey = ({ computerId, projectId, host, repository, number }: PullCard) =>
  JSON.stringify([computerId, projectId, host, repository, number]);

const stateOf = oneOf('open', 'draft', 'closed', 'merged');

const isWord = (value: unknown): value is string => typeof value === 'string' && value.trim() !== '';
const textIn = (value: unknown) => (typeof value === 'string' ? value : undefined);
const numberIn = (value: unknown) => (typeof value === 'number' ? value : undefined);

export function readPullCard(raw: unknown): PullCard | undefined {
  const { computerId, projectId, host, repository, number, title, url, ...rest } = record(raw) ?? {};
  if (!isWord(computerId) || !isWord(projectId) || !isWord(host) || !isWord(repository) || !isWord(title))
    return undefined;
  const state = stateOf(rest.state);
  if (!isWebAddress(url) || !state) return undefined;
  if (typeof number !== 'number' || !Number.isSafeInteger(number) || number < 1) return undefined;
  return compact({
    computerId,
    projectId,
    host,
    repository,
    number,
    title,
    url,
    state,
    reported: marked(rest.reported),
    head: textIn(rest.head),
    base: textIn(rest.base),
    additions: numberIn(rest.additions),
    deletions: numberIn(rest.deletions),
  });
}
