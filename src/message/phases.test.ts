/*
 * Feeds raw records to `toPhase` and compares what comes out, one table row for each rule. The
 * cases show three outcomes: a whole step is refused, a bad field or list entry is left out, or a
 * value is replaced by a usable one. Records come from outside the type system, so the raw side is
 * deliberately loose.
 */
import { expect, it } from 'vitest';

import { toPhase } from './phases';

/**
 * A card that passes every check. The refused case changes only its `computerId` to an empty
 * string, so that field alone decides.
 */
const pull = {
  computerId: 'c',
  projectId: 'p',
  host: 'github.com',
  repository: 'acme/tools',
  number: 3,
  title: 'Fix',
  url: 'https://github.com/acme/tools/pull/3',
  state: 'open',
};

// An undefined result means that the whole step is dropped, as for a plan whose only title is
// empty. Elsewhere the damage stays local: an infinite offset and a `pending` of "yes" vanish
// while the thought remains, and an hour without a code leaves the forecast. Numbers are brought
// into range: `current` 5 of a two-step plan becomes 2, 2.6 added lines become 3, and -1 removed
// is left out. Characters that turn the writing direction become U+FFFD, so a wish reads in the
// order in which it is stored.
it.each<[string, Record<string, unknown>, object | undefined]>([
  ['unknown kinds', { kind: 'video' }, undefined],
  ['names that every record has', { kind: 'constructor' }, undefined],
  ['missing numbers', { kind: 'thought', contentOffset: Infinity, pending: 'yes' }, { kind: 'thought', durationMs: 0 }],
  [
    'sources',
    { kind: 'search', items: [{ url: 'https://a.b' }, { title: 'no address' }, 'x'], contentOffset: 4, pending: true },
    {
      kind: 'search',
      sources: 0,
      items: [{ url: 'https://a.b', title: 'https://a.b' }],
      contentOffset: 4,
      pending: true,
    },
  ],
  [
    'found pictures',
    {
      kind: 'imageSearch',
      results: [
        { url: 'HTTPS://a.b/1.png', sourceUrl: 'https://a.b', width: 10, height: 20 },
        { url: 'https://a.b/2.png', sourceUrl: 'javascript:alert(1)' },
      ],
    },
    {
      kind: 'imageSearch',
      results: [{ url: 'HTTPS://a.b/1.png', title: 'Image', sourceUrl: 'https://a.b', width: 10, height: 20 }],
    },
  ],
  [
    'calculations',
    { kind: 'calc', result: '4', items: [{ expression: '2+2' }, 7] },
    { kind: 'calc', result: '4', items: [{ expression: '2+2' }, {}] },
  ],
  ['memory operations', { kind: 'memory', op: 'delete' }, undefined],
  ['plans without steps', { kind: 'plan', steps: [{ title: '' }] }, undefined],
  [
    'plans',
    { kind: 'plan', steps: [{ title: 'a', from: 3 }, { title: 'b' }], current: 5 },
    { kind: 'plan', steps: [{ title: 'a', from: 3 }, { title: 'b' }], current: 2 },
  ],
  [
    'wishes that somebody agrees to, in the order in which they are written',
    { kind: 'computer', reason: 'To \u202eeteled', device: '\u2067Mac' },
    { kind: 'computer', reason: 'To \ufffdeteled', device: '\ufffdMac' },
  ],
  ['code sessions', { kind: 'code', pull: { ...pull, computerId: '' } }, undefined],
  ['cards of pull requests', { kind: 'code', pull }, { kind: 'code', pull }],
  [
    'a picture under way',
    { kind: 'image', pending: true },
    { kind: 'image', pending: true, address: { messageId: 'm', phaseIndex: 4 } },
  ],
  ['a finished picture', { kind: 'image', images: ['a', 1] }, { kind: 'image', images: ['a'] }],
  ['a chart that can’t be drawn', { kind: 'chart', chart: { type: 'bar', series: [] } }, { kind: 'chart' }],
  [
    'files of the sandbox',
    { kind: 'presented', files: [{ url: 'https://a.b/x', width: 0, height: 300 }, { url: 'file:///etc' }] },
    { kind: 'presented', files: [{ name: 'File', url: 'https://a.b/x', size: 0, type: 'application/octet-stream' }] },
  ],
  [
    'changed files',
    { kind: 'fileChange', changed: [{ path: 'a', added: 2.6, removed: -1 }] },
    { kind: 'fileChange', changed: [{ path: 'a', added: 3 }] },
  ],
  [
    'questions',
    {
      kind: 'question',
      questions: [
        { id: 'a', prompt: 'b', type: 'single', options: [{ label: '' }] },
        { id: 'c', prompt: 'd', type: 'poll' },
      ],
    },
    { kind: 'question', questions: [{ id: 'a', prompt: 'b', type: 'single' }] },
  ],
  [
    'the weather',
    {
      kind: 'weather',
      temp: 3,
      tempUnit: 'K',
      hourly: [
        { time: '10:00', temp: 3 },
        { time: '11:00', temp: 4, code: 1 },
      ],
    },
    { kind: 'weather', temp: 3, hourly: [{ time: '11:00', temp: 4, code: 1 }] },
  ],
  [
    'a look',
    {
      kind: 'theme',
      look: { tint: null, customAccent: { h: 3 }, background: { kind: 'image', storageId: 's' } },
      ok: true,
    },
    { kind: 'theme', look: { tint: null }, ok: true },
  ],
])('reads %s', (_, raw, phase) => {
  // The id and index surface only in the pending picture, as its address. `toEqual` takes a field
  // that is undefined for an absent one.
  expect(toPhase(raw, 'm', 4)).toEqual(phase);
});
