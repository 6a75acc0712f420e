import type { MutationContext } from '../backend/functions';
import { answerTo, titleFor } from './answers';
import { onReport, type CodeTask } from './code-sessions';
import { removeStream, unsetControls } from './delete-thread';
import { noteThread } from './library';
import { restOf, type Part } from './reply';
import { isLive, messages, savedControls, threads, waiting, type Message, type Sending, type Thread } from './rows';
import { startWriting } from './writer';

const TITLE_TAKES = 1200;

/** A person who has just stopped a reply may roll the thread back before the next turn begins. */
const NEXT_TURN = 400;

/** A new thread is called by its first words until a title is written. */
export function startThread(ctx: MutationContext, { content, attachments }: Sending, about: Partial<Thread>): Thread {
  const now = Date.now();
  const firstWords = content.slice(0, 60) || attachments?.[0]?.name || 'New chat';
  const thread = ctx.db.add(threads, { ...about, title: firstWords, titleStatus: 'ready', createdAt: now, updatedAt: now, unseen: false });
  writeTitle(ctx, thread.id, firstWords);
  return thread;
}

/** Gives the thread a title in a while, unless the person does first. */
export function writeTitle(ctx: MutationContext, threadId: string, firstWords: string): void {
  ctx.db.change(threads, threadId, { titleStatus: 'generating' });
  ctx.after(TITLE_TAKES, ({ db }) => {
    if (db.get(threads, threadId)?.titleStatus === 'generating') db.change(threads, threadId, { title: titleFor(firstWords), titleStatus: 'ready' });
  });
}

/** Puts a message and the reply to it into a thread, and begins to write the reply. */
export function startTurn(ctx: MutationContext, threadId: string, { content, attachments, integrations, skills, codeTarget, options }: Sending) {
  const createdAt = Date.now();
  const set = ctx.db.find(savedControls, { threadId }).map(({ control, value }) => `${control}: ${JSON.stringify(value)}`);
  const asked = ctx.db.add(messages, { threadId, role: 'user', content, createdAt, attachments, integrations, skills, codeTarget, options, set });
  ctx.db.change(threads, threadId, { updatedAt: createdAt });
  noteThread(ctx.db, threadId, attachments);
  return { threadId, userMessageId: asked.id, ...startReply(ctx, asked) };
}

/** Adds a reply to the end of the thread. */
export function startReply(ctx: MutationContext, asked: Message) {
  const { threadId, options } = asked;
  const reply = ctx.db.add(messages, { threadId, role: 'assistant', content: '', createdAt: Date.now() + 1, status: 'thinking', phases: [], model: options?.model });
  return { assistantId: reply.id, streamId: write(ctx, reply, answerTo(asked)) };
}

/** Writes a reply anew from its beginning. What the person said while it was written stands before it. */
export function writeAgain(ctx: MutationContext, reply: Message): void {
  const { id, threadId, role, createdAt, model } = reply;
  const said = reply.phases?.filter(({ kind }) => kind === 'steer').map((phase) => ({ ...phase, contentOffset: 0 }));
  const blank: Message = { id, threadId, role, createdAt, model, content: '', status: 'thinking', phases: said ?? [] };
  removeStream(ctx.db, reply);
  ctx.db.replace(messages, blank);
  unsetControls(ctx.db, id);
  write(ctx, blank, answerTo(askedBy(ctx, reply)));
}

/** Lets a reply that was stopped or broke off go on from the text it has. */
export function carryOn(ctx: MutationContext, reply: Message): void {
  const content = reply.cutOff ?? reply.content;
  const phases = reply.phases?.filter(({ pending, contentOffset = 0 }) => !pending && contentOffset <= content.length) ?? [];
  const stepsDone = phases.filter(({ kind }) => kind !== 'steer').length;
  removeStream(ctx.db, reply);
  ctx.db.change(messages, reply.id, { content, phases, cutOff: undefined });
  write(ctx, reply, restOf(answerTo(askedBy(ctx, reply)), content, stepsDone));
}

/** Sends what waits for the end of a thread's reply, once there is none under way. */
export function nextTurnSoon(ctx: MutationContext, threadId: string): void {
  ctx.after(NEXT_TURN, (later) => {
    const next = later.db.find(waiting, { threadId })[0];
    if (!next || later.db.find(messages, { threadId }).some(isLive)) return;
    later.db.remove(waiting, next.id);
    startTurn(later, threadId, next);
  });
}

onReport(tellOfSession);

/** The model learns how a session ended by a message that the person doesn't see, and tells them. */
function tellOfSession(ctx: MutationContext, task: CodeTask, report: string): void {
  const { threadId, session, title, computerId, projectId, pulls } = task;
  if (!ctx.db.get(threads, threadId)) return;
  const rows = ctx.db.find(messages, { threadId });
  if (rows.some(isLive)) return ctx.after(NEXT_TURN, (later) => tellOfSession(later, task, report));
  const options = rows.findLast(({ role }) => role === 'user')?.options;
  const codeResult = { session, title, computerId, projectId, pulls };
  startReply(ctx, ctx.db.add(messages, { threadId, role: 'user', content: report, createdAt: Date.now(), auto: true, codeResult, options }));
}

const write = (ctx: MutationContext, { id, threadId }: Message, parts: readonly Part[]) => startWriting(ctx, id, parts, (later) => nextTurnSoon(later, threadId));

function askedBy(ctx: MutationContext, reply: Message): Message | undefined {
  const rows = ctx.db.find(messages, { threadId: reply.threadId });
  return rows.slice(0, rows.findIndex(({ id }) => id === reply.id)).findLast(({ role }) => role === 'user');
}
