/*
 * Chooses a reply by fixed rules from the message alone. `answerTo` settles automatic messages,
 * code sessions and picture models first, then `echo`, and leaves the rest to `answerShow`, which
 * looks for a prepared reply before it falls back to a list or to `answerPlain`. These two return
 * a thought beside the parts, and `answerTo` decides whether the thought is shown. Parts that need
 * the database get a `ctx` when they run, so choosing a reply writes nothing here.
 */
import { replies, replyFor } from '../replies';
import { ASKS_WHAT_IS_SET } from '../replies/blocks';
import { codeTasks, tellSession } from './code-sessions';
import { paints } from './models';
import { paintPicture } from './painter';
import type { Part } from './reply';
import type { Message } from './rows';

const GREETING = `Hello! I’m the local service, which stands in for Korvu’s backend on this machine, so I can’t really think about what you wrote. I can do two things:

- \`echo\` and some words: you get the words back.
- \`show\` and a name: you get a reply that shows one thing. \`show\` alone lists them.`;

type Asked = Pick<Message, 'content' | 'options' | 'attachments' | 'integrations' | 'skills' | 'auto' | 'codeTarget' | 'set'>;

/** The whole reply to a message. The same message always gets the same, so that one broken off can go on. */
export function answerTo(asked: Asked | undefined): Part[] {
  const { content = '', options, auto, codeTarget } = asked ?? {};
  if (auto) return [content];
  if (codeTarget) return [handsOn(codeTarget, content), 'The session has it.'];
  if (options && paints(options.model)) return [{ takes: 2500, attaches: (ctx) => [paintPicture(ctx, content)] }];

  // The `s` flag lets the echoed words span several lines. The result is compared with undefined,
  // not tested for truth, so that `echo` and a space with nothing after it still counts as an
  // echo.
  const echoed = /^echo (.*)$/is.exec(content)?.[1];
  const [thought, parts] = echoed !== undefined ? ['They want their own words back.', [echoed]] : answerShow(content, asked);
  return options?.thinking || options?.routed ? [{ step: { kind: 'thought', text: thought } }, ...parts] : parts;
}

const handsOn = (taskId: string, words: string): Part => ({
  step: { kind: 'codeAction', op: 'send', device: 'Studio Mac' },
  begins(ctx) {
    tellSession(ctx, taskId, words);
    return { session: ctx.db.get(codeTasks, taskId)?.title };
  },
  done: { ok: true },
});

function answerShow(content: string, asked: Asked | undefined): [thought: string, parts: Part[]] {
  // `||` rather than `??`, because an empty list joins to an empty string, which must also give
  // the fallback.
  if (content === ASKS_WHAT_IS_SET) return ['I’ll say what is set.', [asked?.set?.map((each) => `- ${each}`).join('\n') || 'Nothing is set.']];
  const reply = replyFor(content);
  if (reply) return [reply.thought ?? 'I have that ready.', reply.parts];
  // `show` alone gives an empty name and the plain list, `show xyz` without a prepared reply gives
  // the list with a note, and `showing` fails at `\b` and gets `answerPlain`.
  const name = /^show\b\s*(.*)$/is.exec(content)?.[1]?.trim();
  if (name === undefined) return answerPlain(asked);
  const list = [...replies].map(([known, { about }]) => `- \`show ${known}\`: ${about}`).join('\n');
  return ['I’ll list what there is to see.', [`${name === '' ? 'This is what I can show you:' : `There is no “${name}” to show. There is:`}\n\n${list}`]];
}

/** Tells what came with a message, so that one can see that it did. */
function answerPlain(asked: Asked | undefined): [thought: string, parts: Part[]] {
  const { attachments = [], integrations = [], skills = [], options } = asked ?? {};
  const came = [
    ...attachments.map(({ name, type, size }) => `${name} (${type}, ${size} bytes)`),
    ...[...integrations, ...skills].map(({ name }) => `a mention of ${name}`),
  ];
  if (came.length === 0) return ['This is the local service. I’ll say so, and say what I can do.', [GREETING]];
  return ['I’ll say what has arrived.', [`This came with your message to ${options?.model}:\n\n${came.map((each) => `- ${each}`).join('\n')}`]];
}

/** A few words that name a thread which begins with this message. */
export function titleFor(content: string): string {
  const title = replyFor(content)?.title;
  if (title) return title;
  // Punctuation is cut after the six words are taken, so that a comma after the last one goes too:
  // `echo **one** two three four five six, seven` becomes “One two three four five six”.
  const words = content.replace(/^echo /i, '').replace(/[#*_`>]/g, '').trim().split(/\s+/).slice(0, 6).join(' ').replace(/[.,;:!?]+$/, '');
  return words ? words[0]?.toUpperCase() + words.slice(1) : 'New chat';
}
