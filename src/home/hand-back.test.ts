import { expect, it, vi } from 'vitest';

import { begunWords, wordsAt } from '@/app-state/begun-words';
import { draftsIn } from '@/attachments/begun-files';
import { answersPlace, ownerIn, valueIn } from '@/questions/given-answers';
import { editionWith } from '@/thread-data/editions';

import { handBack } from './hand-back';

vi.mock('@clerk/expo', () => ({}));
vi.mock('@/app-state/thread-lock', async (actual) => ({ ...(await actual<object>()), judgedLock: () => 'plain' }));

it('gives answers back to their questions, and each file with its face to the one that it answers', () => {
  const file = (id: string) => ({ id, name: `${id}.png`, size: 1, type: 'image/png', storageId: id });
  const answers = ['one', 'two'].map((id) => ({ id: `question ${id}`, attachments: [`${id}.png`] }));
  const entry = { id: 'e', kind: 'answers', threadId: 't', messageId: 'm', text: '', madeAt: 1, path: null } as const;
  const faces = { one: 'data:,one', two: 'data:,two' };
  handBack({ ...entry, attachments: [file('one'), file('two')], faces, answers: [...answers, { id: 'size', text: 'Ten' }] });
  const words = wordsAt(answersPlace(editionWith('m'), 't').at);
  expect(draftsIn(words).map(({ id, preview }) => [ownerIn(words, id), preview])).toEqual([
    ['question one', 'data:,one'],
    ['question two', 'data:,two'],
  ]);
  expect(valueIn(words, 'size').text).toBe('Ten');
});

it('keeps the messages of a chat together that never began, in their order', () => {
  const entry = { kind: 'message', threadId: null, attachments: [], madeAt: 1, path: null } as const;
  for (const [text, begins] of [['two', 'new:a'], ['other', 'new:b'], ['one', 'new:a']] as const) {
    handBack({ ...entry, id: text, text, begins });
  }
  expect([...begunWords.get().values()].map(({ text }) => text).filter(Boolean).sort()).toEqual(['one\ntwo', 'other']);
});
