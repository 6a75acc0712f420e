import { expect, it, vi } from 'vitest';

import { endWords } from '@/app-state/begun-words';
import type { AskedQuestion } from '@/questions/asked-question';
import { answersPlace, noteAnswers } from '@/questions/given-answers';

import { questionToShow } from './use-thread-question';

vi.mock('@clerk/expo', () => ({ useAuth: () => ({}), getClerkInstance: () => ({}) }));

const asked = (id: string): AskedQuestion => ({ threadId: 't', id, questions: [], ready: true, answer: async () => true });
const [own, ofSession] = [asked('own'), asked('session')];

it.each([
  { what: 'the only one', own: null, shown: undefined, text: '', shows: ofSession },
  { what: "the chat's own first", own, shown: undefined, text: '', shows: own },
  { what: 'the own one over one that nobody has begun to answer', own, shown: 'session', text: ' ', shows: own },
  { what: 'the one that is being answered', own, shown: 'session', text: 'As a', shows: ofSession },
  { what: 'the own one on, whatever was begun before', own, shown: 'own', text: 'As a', shows: own },
])('shows $what', ({ own: ownOne, shown, text, shows }) => {
  const place = answersPlace('session', null);
  noteAnswers(place, { values: [['q', { selected: [], text }]] });
  expect(questionToShow(ownOne, ofSession, shown)).toBe(shows);
  endWords(place.at);
});
