import { pullKey, readPullCard, type PullCard } from '@/message/pull-card';
import { prPlaceOf } from '@/message/pull-place';

import { fieldsOf, listOf, textOf } from '../records/wire';
import { untitled } from './preview';

const MOST = 6;

/**
 * The cards of the pull requests that a session of the coding tool opened, the last ones of many. To be called by what will
 * list the tool's own sessions.
 */
export function createdPulls(computerId: string, session: { projectId: string; pullRequests?: unknown }): PullCard[] {
  const cards = new Map<string, PullCard>();
  for (const entry of listOf(session.pullRequests)) {
    const { source, url, host, repository, number, snapshot } = fieldsOf(entry) ?? {};
    if (source !== 'created' && source !== 'agent') continue;
    const place = prPlaceOf(textOf(url));
    const last = fieldsOf(snapshot) ?? {};
    const card = readPullCard({
      computerId,
      projectId: session.projectId,
      host: host || place?.host,
      repository: repository || place?.repository,
      number,
      url,
      title: last.title || untitled(number as number),
      state: stateOf(last),
      head: last.headBranch,
      base: last.baseBranch,
      additions: last.additions,
      deletions: last.deletions,
    });
    if (card) cards.set(pullKey(card), card);
  }
  return [...cards.values()].slice(-MOST);
}

function stateOf({ state, isDraft }: Record<string, unknown>): PullCard['state'] {
  const word = textOf(state).toLowerCase();
  if (word === 'closed' || word === 'merged') return word;
  return isDraft ? 'draft' : 'open';
}
