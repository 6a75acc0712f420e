/*
 * Checks that a text is split into mentions and plain pieces without losing a character, and what
 * is sent on from them. The shared names overlap: Notes also begins Notes Pro, so the longer name
 * has to be tried first.
 */
import { expect, it } from 'vitest';

import { distinctByName, mentionRanges, sentMentions, splitMentionSegments, type Mentionable } from './mentions';

const notes: Mentionable = { id: 'n', kind: 'app', name: 'Notes' };
const notesPro: Mentionable = { id: 'p', kind: 'skill', name: 'Notes Pro' };
const file: Mentionable = { id: 'f', kind: 'file', name: 'a @notes b.png' };
const all = [notes, notesPro, file];

it.each([
  ['ask @notes pro now', ['ask ', '@notes pro:p', ' now']],
  ['@Notes. me@notes @Notesx @Notesé\n@NOTES', ['@Notes:n', '. me@notes @Notesx @Notesé\n', '@NOTES:n']],
  ['see @a @notes b.png', ['see ', '@a @notes b.png:f']],
  ['@', ['@']],
  ['', []],
])('finds the mentions in %j', (text, expected) => {
  const segments = splitMentionSegments(text, all);
  expect(segments.map((segment) => segment.text + (segment.mention ? `:${segment.mention.id}` : ''))).toEqual(expected);
  expect(segments.map((segment) => segment.text).join('')).toBe(text);
  for (const { start, end, mention } of mentionRanges(segments)) {
    expect(text.slice(start + 1, end).toLowerCase()).toBe(mention.name.toLowerCase());
  }
});

it('tells the backend of each app and skill once, and of no file', () => {
  // Mentions are gathered by id, so two spellings of Notes give one entry.
  expect(sentMentions('@notes @Notes @notes pro @a @notes b.png', all)).toEqual({
    integrations: [{ serverId: 'n', name: 'Notes' }],
    skills: [{ installId: 'p', name: 'Notes Pro' }],
  });
});

it('keeps the first of several with one name', () => {
  const again = { ...file, name: ' notes ' };
  // Names are compared trimmed and in lower case, and a blank one is dropped.
  expect(distinctByName([notes, again, { ...file, name: ' ' }, notesPro])).toEqual([notes, notesPro]);
});
