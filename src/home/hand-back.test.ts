import { expect, it, vi } from 'vitest';

import { begunWords } from '@/app-state/begun-words';
import { begunAnswers, markOf } from '@/questions/begun-answers';
import { editionWith } from '@/thread-data/editions';

import { handBack } from './hand-back';

vi.mock('@clerk/expo', () => ({}));

it('gives each file back to the question that it answers', () => {
  const file = (id: string) => ({ id, name: `${id}.pdf`, size: 1, type: 'application/pdf', storageId: id });
  const answers = ['one', 'two'].map((id) => ({ id: `question ${id}`, attachments: [`${id}.pdf`] }));
  const entry = { id: 'e', kind: 'answers', threadId: 't', messageId: 'm', text: '', madeAt: 1, path: null } as const;
  handBack({ ...entry, attachments: [file('one'), file('two')], answers }, () => {});
  const { files = [], owners } = begunAnswers(editionWith('m')) ?? {};
  expect(files.map((each) => owners?.get(markOf(each)))).toEqual(['question one', 'question two']);
});

it('keeps the messages of a chat together that never began, in their order', () => {
  const entry = { kind: 'message', threadId: null, attachments: [], madeAt: 1, path: null } as const;
  for (const [text, begins] of [['two', 'new:a'], ['other', 'new:b'], ['one', 'new:a']] as const) {
    handBack({ ...entry, id: text, text, begins }, () => {});
  }
  expect([...begunWords.get().values()].map(({ text }) => text).filter(Boolean).sort()).toEqual(['one\ntwo', 'other']);
});
