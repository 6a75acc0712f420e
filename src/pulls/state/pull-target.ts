import { prPlaceOf } from '@/message/pull-place';

import { placeFields, type CardRef } from '../records/calls';

/** A pull request and its page on the host. */
export interface PullTarget {
  ref: CardRef;
  url: string;
}

interface Named {
  url: string;
  repository?: string;
  host?: string;
  number?: number;
}

export function pullTarget(projectId: string, named: string | Named): PullTarget | null {
  const { url, ...own }: Named = typeof named === 'string' ? { url: named } : named;
  const place = prPlaceOf(url);
  const repository = own.repository || place?.repository;
  const number = own.number ?? place?.number;
  if (!repository || !number || !projectId) return null;
  return { ref: placeFields({ projectId, repository, number, host: own.host || place?.host }), url };
}

const KNOWN =
  /^https:\/\/(?:github\.com|gitlab\.com|bitbucket\.org|codeberg\.org)(?:\/[\w.-]+){2,}\/(?:pulls?|merge_requests|pull-requests)\/[1-9]\d*\/?$/i;

/** The target of a link on one of the public hosts. For the links of a conversation. */
export const pullLink = (projectId: string, link: string) => (KNOWN.test(link) ? pullTarget(projectId, link) : null);
