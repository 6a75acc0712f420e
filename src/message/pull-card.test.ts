/*
 * Covers both ways to a pull request: its place parsed from a link, and its card read from a raw
 * record.
 */
import { expect, it } from 'vitest';

import { readPullCard } from './pull-card';
import { prPlaceOf } from './pull-place';

// The host is lowercased and the path kept. "12x" fails because only a slash, query, hash or the
// end may follow the digits.
it.each([
  ['https://GitHub.com/acme/tools/pull/12', { host: 'github.com', repository: 'acme/tools', number: 12 }],
  [' http://git.example/a/b/c/-/merge_requests/3/diffs?x#y ', { host: 'git.example', repository: 'a/b/c', number: 3 }],
  ['https://github.com/acme/tools/pull/12x', null],
  ['https://github.com/acme/tools/issues/12', null],
])('reads where %s leads', (link, place) => {
  expect(prPlaceOf(link)).toEqual(place);
});

const card = {
  computerId: 'c',
  projectId: 'p',
  host: 'h',
  repository: 'r',
  number: 1,
  title: 't',
  url: 'HTTPS://h/1',
  state: 'open',
};

it('takes a whole card only, without what it does not know', () => {
  // A bad optional field costs only itself.
  expect(readPullCard({ ...card, head: 'x', additions: 'many', reported: 'yes', secret: 1 })).toEqual({
    ...card,
    head: 'x',
  });
  // A flaw in a required field discards the card.
  for (const flaw of [
    { computerId: ' ' },
    { number: 0 },
    { number: 1.5 },
    { url: 'ftp://h' },
    { state: 'lost' },
    { title: undefined },
  ])
    expect(readPullCard({ ...card, ...flaw })).toBeUndefined();
});
