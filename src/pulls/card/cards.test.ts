/*
 * Covers what a card says through `pullPreview` and how `createdPulls` turns a session's loosely
 * typed entries into cards.
 */
import { expect, it } from 'vitest';

import { readPullCard } from '@/message/pull-card';

import { createdPulls } from './created-pulls';
import { pullPreview } from './preview';

const card = readPullCard({
  computerId: 'c',
  projectId: 'p',
  host: 'github.com',
  repository: 'acme/tools',
  number: 7,
  title: 'Mend it',
  url: 'https://github.com/acme/tools/pull/7',
  state: 'draft',
  head: 'fix',
  base: 'main',
  additions: 0,
  deletions: 5,
})!;

it('says on its face what the host last told', () => {
  expect(pullPreview(card)).toMatchObject({ kind: 'draft', title: 'Mend it', source: 'acme/tools' });
  expect(pullPreview(card).description).toBe('View pull request #7 in acme/tools, Mend it, Draft, fix into main, 5 removed');
  // A title equal to the placeholder counts as none, so the repository moves up to the title and
  // the host's name becomes the source. Without a head, the branches go unsaid.
  expect(pullPreview({ ...card, title: 'Pull request #7', head: '' })).toMatchObject({
    title: 'acme/tools',
    source: 'GitHub',
    description: 'View pull request #7 in acme/tools, Draft, 5 removed',
  });
  // A reported card hides its title and state. An unlisted host appears as written, and missing
  // deletions count as 0.
  expect(pullPreview({ ...card, reported: true, host: 'git.acme.example', deletions: undefined })).toMatchObject({
    label: 'Pull request',
    source: 'git.acme.example',
    description: 'View pull request #7 in acme/tools, fix into main',
  });
});

it('makes cards of the last pull requests that a session opened', () => {
  const entry = (number: number, more = {}) => ({
    source: 'created',
    number,
    url: `https://github.com/acme/tools/pull/${number}`,
    snapshot: { state: 'OPEN', isDraft: number === 8 },
    ...more,
  });
  const pullRequests = [1, 2, 3, 4, 5, 6, 7, 8].map((number) => entry(number));
  // Entry 9 has another source and entry 0 yields no card. The second entry 4 replaces the first
  // but keeps its place in the map, so the last six are 3 to 8.
  const cards = createdPulls('c', {
    projectId: 'p',
    pullRequests: [...pullRequests, entry(9, { source: 'seen' }), entry(4, { snapshot: { state: 'MERGED', title: 'Later' } }), entry(0)],
  });
  expect(cards.map(({ number }) => number)).toEqual([3, 4, 5, 6, 7, 8]);
  expect(cards[0]).toMatchObject({ title: 'Pull request #3', state: 'open', host: 'github.com', repository: 'acme/tools' });
  expect(cards[1]).toMatchObject({ title: 'Later', state: 'merged' });
  expect(cards[5]?.state).toBe('draft');
  expect(createdPulls('c', { projectId: 'p' })).toEqual([]);
});
