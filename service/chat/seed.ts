import type { MutationContext } from '../backend/functions';
import { answerTo } from './answers';
import { messages, threads } from './rows';

const QUESTIONS = ['show markdown', 'echo And again, in your own words.', 'show chinese', 'Good morning!', 'echo Thank you. That was all.'];

const MINUTE = 60_000;

export function seedThread({ db }: MutationContext, title: string, turns: number) {
  const now = Date.now();
  const begun = now - turns * MINUTE;
  const thread = db.add(threads, { title, titleStatus: 'ready', createdAt: begun, updatedAt: now, unseen: false });
  for (let turn = 0; turn < turns; turn += 1) {
    const content = QUESTIONS[turn % QUESTIONS.length] ?? '';
    const text = answerTo({ content }).filter((part) => typeof part === 'string').join('');
    const createdAt = begun + turn * MINUTE;
    db.add(messages, { threadId: thread.id, role: 'user', content, createdAt });
    db.add(messages, { threadId: thread.id, role: 'assistant', content: text, createdAt: createdAt + 1, status: 'complete', phases: [], durationMs: 2000, outputTokens: Math.ceil(text.length / 4) });
  }
  return { threadId: thread.id };
}
