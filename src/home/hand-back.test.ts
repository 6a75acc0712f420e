import { expect, it, vi } from 'vitest';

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
