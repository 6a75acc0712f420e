import { ConvexError } from 'convex/values';

import type { MutationContext } from '../backend/functions';
import { table, type Reader, type Writer } from '../backend/tables';
import { computersOf, STUDIO } from './computers';
import { openSealed, sealingKey, type Sealed } from './secure-asks';

type State = 'asked' | 'starting' | 'working' | 'waiting' | 'finished' | 'failed' | 'stopped' | 'declined';

/** What a session does next. */
export type Move =
  | { does: string; takes?: number; files?: number; commands?: number }
  | { asks: Wanted }
  /** With `report` the assistant tells of it in the thread. */
  | { ends: 'finished' | 'failed' | 'stopped'; error?: string; pulls?: Record<string, unknown>[]; report?: string };

/** What a session wants to know or to be allowed, and what it does with the answer. */
export type Wanted = { kind: 'question' | 'approval' | 'secret'; body: object; then: (answer: Answer) => string };

export type Answer =
  | { kind: 'question'; answers: { id: string; selected?: string[]; text?: string; skipped?: boolean }[] }
  | { kind: 'approval'; decision: 'accept' | 'acceptForSession' | 'decline' }
  | { kind: 'secret'; sealed: Sealed }
  | { kind: 'decline' };

export type CodeTask = {
  id: string;
  threadId: string;
  /** The coding tool's own id of the session. */
  session: string;
  title: string;
  state: State;
  url?: string;
  computer: { name: string; platform: string };
  computerId: string;
  model: string;
  project: string;
  projectId: string;
  steps: string[];
  work: { files: number; commands: number };
  startedAt?: number;
  settledAt?: number;
  error?: string;
  pulls: Record<string, unknown>[];
  /** What it has yet to do. */
  moves: readonly Move[];
  /** The person has put its notice away. */
  dismissed?: true;
};

type CodeAsk = {
  id: string;
  threadId: string;
  taskId: string;
  /** Names the ask to the computer. A sealed answer is bound to it. */
  ask: string;
  wanted: Wanted;
  sending: boolean;
  error?: string;
};

export const codeTasks = table<CodeTask>('codeTasks');
export const codeAsks = table<CodeAsk>('codeAsks');

/** Sessions that wait for the person: for their start or for an answer. */
export const waitingTasks = (db: Reader) => (['asked', 'waiting'] as const).flatMap((state) => db.find(codeTasks, { state }));

/** In which words the computer refuses the next answers. */
const refusals = table<{ id: string; words: string }>('codeRefusals');

/** Writes into a thread what a session of it has done. Threads know of sessions, so it is they who set it. */
let tellThread: (ctx: MutationContext, task: CodeTask, report: string) => void = () => {};
export const onReport = (tell: typeof tellThread) => void (tellThread = tell);

const STARTS = 900;
const STEP_TAKES = 1000;
const HAND_OVER = 1000;

const PROJECTS: Record<string, string> = { garden: 'Kitchen garden', ferry: 'Ferry times', workshop: 'Open workshop' };

export type SessionPlan = { title: string; projectId: string; moves: readonly Move[]; waitsForStart?: boolean };

/** Begins a session, or only proposes it. */
export function startSession(ctx: MutationContext, threadId: string, { title, projectId, moves, waitsForStart = false }: SessionPlan, deviceId = 'studio'): CodeTask {
  const { name, platform } = computersOf(ctx.db).find(({ id }) => id === deviceId) ?? STUDIO;
  // Earlier ones may have gone with their thread.
  const [, last = '0'] = ctx.db.find(codeTasks).at(-1)?.session.split('-') ?? [];
  const session = `session-${Number(last) + 1}`;
  const task = ctx.db.add(codeTasks, {
    threadId,
    session,
    title,
    state: 'asked',
    url: `dovracode://threads/${session}`,
    computer: { name, platform },
    computerId: deviceId,
    model: 'Wade 3',
    project: PROJECTS[projectId] ?? projectId,
    projectId,
    steps: [],
    work: { files: 0, commands: 0 },
    pulls: [],
    moves,
  });
  if (!waitsForStart) begin(ctx, task.id);
  return task;
}

/** The person wants a proposed session to start. */
export function startProposed(ctx: MutationContext, taskId: string): void {
  if (ctx.db.get(codeTasks, taskId)?.state !== 'asked') throw new ConvexError('This session was started already.');
  begin(ctx, taskId);
}

function begin({ db, after }: MutationContext, taskId: string) {
  db.change(codeTasks, taskId, { state: 'starting', startedAt: Date.now() });
  after(STARTS, (later) => goOn(later, taskId));
}

function goOn(ctx: MutationContext, taskId: string): void {
  const task = ctx.db.get(codeTasks, taskId);
  const [move, ...moves] = task?.moves ?? [];
  if (!task || !move || task.settledAt) return;
  const { steps, work } = task;
  if ('asks' in move) {
    ctx.db.change(codeTasks, taskId, { state: 'waiting', moves, dismissed: undefined });
    ctx.db.add(codeAsks, { threadId: task.threadId, taskId, ask: `${task.session}-${moves.length}`, wanted: move.asks, sending: false });
  } else if ('ends' in move) {
    const ended = ctx.db.change(codeTasks, taskId, { state: move.ends, moves, settledAt: Date.now(), error: move.error, pulls: move.pulls ?? [] });
    if (move.report !== undefined) tellThread(ctx, ended, move.report);
  } else {
    const { does, takes = STEP_TAKES, files = 0, commands = 0 } = move;
    ctx.db.change(codeTasks, taskId, { state: 'working', moves, steps: [...steps, does], work: { files: work.files + files, commands: work.commands + commands } });
    ctx.after(takes, (later) => goOn(later, taskId));
  }
}

/** Hands an answer to the computer, which takes it after a while. */
export function handOver(ctx: MutationContext, askId: string, answer: Answer): void {
  const ask = ctx.db.get(codeAsks, askId);
  if (!ask) throw new ConvexError('The session no longer waits for this.');
  if (ask.sending) throw new ConvexError('This was answered already.');
  ctx.db.change(codeAsks, askId, { sending: true, error: undefined });
  ctx.after(HAND_OVER, (later) => take(later, askId, answer));
}

function take(ctx: MutationContext, askId: string, answer: Answer) {
  const ask = ctx.db.get(codeAsks, askId);
  if (!ask) return;
  const [refusal] = ctx.db.find(refusals);
  if (refusal) {
    ctx.db.remove(refusals, refusal.id);
    ctx.db.change(codeAsks, askId, { sending: false, error: refusal.words });
    return;
  }
  ctx.db.remove(codeAsks, askId);
  const task = ctx.db.get(codeTasks, ask.taskId);
  if (!task) return;
  // Opened with the computer's own key. Of what the person typed only the length is kept.
  const typed = answer.kind === 'secret' ? [`Typed ${openSealed(ask.ask, answer.sealed).length} characters`] : [];
  ctx.db.change(codeTasks, task.id, { state: 'working', steps: [...task.steps, ...typed, ask.wanted.then(answer)] });
  ctx.after(STEP_TAKES, (later) => goOn(later, task.id));
}

export const refuseNextAnswer = (db: Writer, words: string) => void db.add(refusals, { words });

/** The row of an ask as clients get it. */
export function askRow(task: CodeTask, { id, taskId, ask, wanted: { kind, body }, sending, error }: CodeAsk) {
  const { title, project, computer, url } = task;
  return { id, taskId, ask, kind, body: JSON.stringify(body), session: title, project, computer: computer.name, sessionUrl: url, sending, error, ...(kind === 'secret' && { key: sealingKey() }) };
}

/** A session reads what the person writes to it, and takes up its work again when that had ended. */
export function tellSession(ctx: MutationContext, taskId: string, words: string): void {
  const task = ctx.db.get(codeTasks, taskId);
  if (!task) return;
  const steps = [...task.steps, `Read “${words}”`];
  if (!task.settledAt) {
    ctx.db.change(codeTasks, taskId, { steps });
    return;
  }
  ctx.db.change(codeTasks, taskId, { steps, state: 'working', settledAt: undefined, error: undefined, moves: [{ does: 'Doing what you asked', takes: 3000 }, { ends: 'finished', pulls: task.pulls }] });
  ctx.after(STEP_TAKES, (later) => goOn(later, taskId));
}
