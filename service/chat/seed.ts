/*
 * Fills the store with ready-made threads. `addTurn` writes a question and its finished reply
 * straight into the messages, with no stream and no timers. `seedThread` lines up such turns a
 * minute apart in one thread, while `seedList` adds bare threads an hour apart.
 */
import type { MutationContext } from '../backend/functions';
import { answerTo } from './answers';
import { messages, threads } from './rows';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

/** Adds a message and its reply as they were written some time ago; without an answer, the one that it would get now. */
export function addTurn(db: MutationContext['db'], threadId: string, createdAt: number, asked: string, answer = textAnswer(asked)): void {
  db.add(messages, { threadId, role: 'user', content: asked, createdAt });
  // Tokens are reckoned at four characters each, rounded up: an answer of 10 characters counts as
  // 3.
  db.add(messages, { threadId, role: 'assistant', content: answer, createdAt: createdAt + 1, status: 'complete', phases: [], durationMs: 2000, outputTokens: Math.ceil(answer.length / 4) });
}

/**
 * Keeps the text parts alone and drops steps and the like, which fits the empty `phases` above.
 */
const textAnswer = (content: string) => answerTo({ content }).filter((part) => typeof part === 'string').join('');

const QUESTIONS = ['show markdown', 'echo And again, in your own words.', 'show chinese', 'Good morning!', 'echo Thank you. That was all.'];

/** A thread of so many turns. */
export function seedThread({ db }: MutationContext, title: string, turns: number) {
  const now = Date.now();
  // With 3 turns they stand 3, 2 and 1 minutes back, so none lies in the future.
  const begun = now - turns * MINUTE;
  const { id: threadId } = db.add(threads, { title, titleStatus: 'ready', createdAt: begun, updatedAt: now, unseen: false });
  for (let turn = 0; turn < turns; turn += 1) addTurn(db, threadId, begun + turn * MINUTE, QUESTIONS[turn % QUESTIONS.length] ?? '');
  return { threadId };
}

const ABOUT = ['Bread', 'Tides', 'The garden', 'A letter', 'Lisbon', 'Photos', 'The boat', 'Sleep', 'A birthday', 'Old maps', 'Crêpes', 'Stars'];
const WHAT = ['for beginners', 'in five minutes', 'that never fail', 'and what to do with the rest of the weekend', 'again', 'without tears'];

/** So many threads without messages, for long lists. */
export function seedList({ db }: MutationContext, count: number): void {
  const now = Date.now();
  for (let index = 0; index < count; index += 1) {
    const at = now - index * HOUR;
    // The pairs repeat after 12 threads, so the number is what keeps titles apart: "Bread for
    // beginners, 1" and "Bread for beginners, 13".
    const title = `${ABOUT[index % ABOUT.length]} ${WHAT[index % WHAT.length]}, ${index + 1}`;
    db.add(threads, { title, titleStatus: 'ready', createdAt: at, updatedAt: at, unseen: index % 50 === 7 });
  }
}
