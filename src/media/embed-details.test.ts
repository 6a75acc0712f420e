/*
 * Checks embedDetails against a stubbed fetch: callers share a request, its answer is tidied and
 * kept, and unusable answers end as an empty object.
 */
import { beforeEach, expect, it, vi } from 'vitest';

import { embedDetails } from './embed-details';

const answers = vi.fn<typeof fetch>();
// The stub is reset but the module's stored answers are not, so each case below asks for an
// address of its own.
beforeEach(() => {
  answers.mockReset();
  vi.stubGlobal('fetch', answers);
});

it('asks once for many', async () => {
  answers.mockResolvedValue(Response.json({ title: ' A talk ', author_name: ' ', thumbnail_url: '//a.b/c.jpg' }));
  const asked = embedDetails('https://a.b/1');
  // The second caller must get the very same promise while the request is under way.
  expect(embedDetails('https://a.b/1')).toBe(asked);
  expect(await asked).toEqual({ title: 'A talk', thumbnail: 'https://a.b/c.jpg' });
  // Once the answer is in, it comes back as a plain value without a promise.
  expect(embedDetails('https://a.b/1')).toEqual({ title: 'A talk', thumbnail: 'https://a.b/c.jpg' });
  expect(answers).toHaveBeenCalledOnce();
});

it.each([
  ['refused', () => new Response('{}', { status: 404 })],
  ['no-json', () => new Response('<html>')],
  ['null', () => Response.json(null)],
  ['unsafe', () => Response.json({ thumbnail_url: 'http://a.b/c.jpg' })],
])('knows nothing after an answer that is %s', async (name, answer) => {
  answers.mockResolvedValue(answer());
  expect(await embedDetails(`https://a.b/${name}`)).toEqual({});
});
