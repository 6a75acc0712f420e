import { replies, replyFor } from '../replies';
import { paints } from './models';
import { paintPicture } from './painter';
import type { Part } from './reply';
import type { Message } from './rows';

const GREETING = `Hello! I’m the local service, which stands in for Korvu’s backend on this machine, so I can’t really think about what you wrote. I can do two things:

- \`echo\` and some words: you get the words back.
- \`show\` and a name: you get a reply that shows one thing. \`show\` alone lists them.`;

/** The whole reply to a message. The same message always gets the same, so that one broken off can go on. */
export function answerTo(asked: Pick<Message, 'content' | 'options'> | undefined): Part[] {
  const { content = '', options } = asked ?? {};
  if (options && paints(options.model)) return [{ takes: 2500, attaches: (ctx) => [paintPicture(ctx, content)] }];

  const echoed = /^echo (.*)$/is.exec(content)?.[1];
  const [thought, parts] = echoed !== undefined ? ['They want their own words back.', [echoed]] : answerShow(content);
  return options?.thinking || options?.routed ? [{ step: { kind: 'thought', text: thought } }, ...parts] : parts;
}

function answerShow(content: string): [thought: string, parts: Part[]] {
  const reply = replyFor(content);
  if (reply) return [reply.thought ?? 'I have that ready.', reply.parts];
  const name = /^show\b\s*(.*)$/is.exec(content)?.[1]?.trim();
  if (name === undefined) return ['This is the local service. I’ll say so, and say what I can do.', [GREETING]];
  const list = [...replies].map(([known, { about }]) => `- \`show ${known}\`: ${about}`).join('\n');
  return ['I’ll list what there is to see.', [`${name === '' ? 'This is what I can show you:' : `There is no “${name}” to show. There is:`}\n\n${list}`]];
}

/** A few words that name a thread which begins with this message. */
export function titleFor(content: string): string {
  const title = replyFor(content)?.title;
  if (title) return title;
  const words = content.replace(/^echo /i, '').replace(/[#*_`>]/g, '').trim().split(/\s+/).slice(0, 6).join(' ').replace(/[.,;:!?]+$/, '');
  return words ? words[0]?.toUpperCase() + words.slice(1) : 'New chat';
}
