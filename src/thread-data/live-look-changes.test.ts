import { expect, test } from 'vitest';

import type { ThemeLook } from '@/foundation/look/account-look';
import type { Phase } from '@/message/phases';

import { createLookWatcher } from './live-look-changes';
import type { DrawnRow } from './merge-rows';

const reply = (id: string, status: string, phases: Phase[], edition = `${id}@1`): DrawnRow => ({
  key: id,
  streamId: null,
  message: { id, edition, role: 'assistant', content: '', createdAt: 0, status, phases },
});

const cherry: Phase = { kind: 'theme', look: { accent: 'cherry' } };
const refused: Phase = { kind: 'theme', ok: false, look: { accent: 'ocean' } };
const painted: Phase = { kind: 'image', wallpaper: true, wallpaperImage: { storageId: 's', url: 'https://a/b' } };

test('a look is applied once, and only of a reply that was seen live', () => {
  const applied: ThemeLook[] = [];
  const watch = createLookWatcher((look) => applied.push(look));

  watch([reply('old', 'complete', [cherry]), reply('new', 'thinking', [])]);
  expect(applied).toEqual([]);

  watch([reply('old', 'complete', [cherry]), reply('new', 'streaming', [refused, cherry])]);
  watch([reply('new', 'complete', [refused, cherry, painted])]);
  expect(applied).toEqual([{ accent: 'cherry' }, { background: { kind: 'image', storageId: 's', url: 'https://a/b' } }]);
});

test('a reply that is written anew sets its own look', () => {
  const applied: ThemeLook[] = [];
  const watch = createLookWatcher((look) => applied.push(look));
  const aurora: Phase = { kind: 'theme', look: { accent: 'aurora' } };

  watch([reply('a', 'streaming', [cherry])]);
  watch([reply('a', 'complete', [cherry])]);
  watch([reply('a', 'streaming', [aurora], 'a@2')]);
  expect(applied).toEqual([{ accent: 'cherry' }, { accent: 'aurora' }]);
});

test('who comes back to a reply that is still written keeps what they have chosen since', () => {
  const applied: ThemeLook[] = [];
  for (let visit = 0; visit < 2; visit += 1) createLookWatcher((look) => applied.push(look))([reply('left', 'streaming', [cherry])]);
  expect(applied).toEqual([{ accent: 'cherry' }]);
});
