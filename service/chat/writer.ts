/*
 * Plays a prepared list of parts into a reply bit by bit. `startWriting` opens a stream and drives
 * a generator: each yielded number becomes a timer, and each timer hands its own transaction back
 * to the generator. The stream's row has the full text at every moment, while the message row
 * follows with a lag, so the text is read from the stream. What the person says meanwhile is taken
 * from the waiting rows at pauses in the text, during thoughts and at the end.
 */
import type { MutationContext } from '../backend/functions';
import { newId } from '../backend/tables';
import { piecesOf, SENTENCE_TAKES, sentencesOf, type Part, type Step } from './reply';
import { isLive, messages, streams, threads, waiting, type Message, type Phase } from './rows';

const FIRST_WAIT = 250;
const STEP_TAKES = 900;
const LOOK_AGAIN = 150;

/** How much later than its stream a reply's row has the text. */
const ROW_LAG = 1000;

/** Each `yield` says how long to wait, and gives the transaction in which to go on. */
type Writing<T = void> = Generator<number, T, MutationContext>;

/**
 * Writes the parts behind what the reply has already, under a new stream, and gives that stream's id.
 * It ends without a word when the reply is stopped, written anew or deleted meanwhile.
 */
export function startWriting(ctx: MutationContext, messageId: string, parts: readonly Part[], whenOver: (ctx: MutationContext) => void): string {
  const streamId = newId();
  const reply = ctx.db.change(messages, messageId, { streamId, status: 'thinking' });
  ctx.db.add(streams, { id: streamId, text: reply.content, status: 'streaming' });

  const writing = new ReplyWriter(messageId, streamId, whenOver).write(parts);
  const go = (later: MutationContext) => {
    const row = later.db.get(messages, messageId);
    // A reply written anew has another `streamId`, so the old generator is simply never resumed
    // and can't write into the new text.
    if (!isLive(row) || row?.streamId !== streamId) return;
    const next = writing.next(later);
    if (!next.done) later.after(next.value, go);
  };
  // Runs the generator up to its first `yield`. A generator drops the argument of its first
  // `next`, so without this step `write` would miss the context that `go` passes in.
  writing.next(ctx);
  ctx.after(FIRST_WAIT, go);
  return streamId;
}

class ReplyWriter {
  /**
   * Starts at the first wait because that one is yielded directly and not counted by `wait`.
   */
  private spent = FIRST_WAIT;
  private rowIsBehind = 0;

  constructor(
    private readonly messageId: string,
    private readonly streamId: string,
    private readonly whenOver: (ctx: MutationContext) => void,
  ) {}

  *write(parts: readonly Part[]): Writing {
    let ctx = yield FIRST_WAIT;
    for (const part of parts) {
      if (typeof part === 'string') ctx = yield* this.writeText(ctx, piecesOf(part));
      else if ('burst' in part) ctx = yield* this.writeText(ctx, [{ text: part.burst, wait: part.after }]);
      else if ('step' in part) ctx = yield* this.takeStep(ctx, part);
      else if ('turnsTo' in part) this.turnTo(ctx, part.turnsTo);
      else if ('ends' in part) return this.finish(ctx, part.ends, typeof part.words === 'function' ? part.words() : part.words);
      else {
        ctx = yield* this.wait(part.takes);
        this.change(ctx, { attachments: part.attaches(ctx) });
      }
    }
    // It loops because more may be said while an answer is being written. A part with `ends`
    // returns earlier and skips this.
    for (let word = this.takeSteering(ctx); word; word = this.takeSteering(ctx)) ctx = yield* this.writeText(ctx, piecesOf(`\n\n${word}`));
    this.finish(ctx, 'complete');
  }

  private *wait(ms: number): Writing<MutationContext> {
    this.spent += ms;
    this.rowIsBehind += ms;
    return yield ms;
  }

  /**
   * Returns the latest context, which the caller must go on with, as each wait ends in a new
   * transaction.
   */
  private *writeText(ctx: MutationContext, pieces: Iterable<{ text: string; wait: number }>): Writing<MutationContext> {
    for (const piece of pieces) {
      ctx = yield* this.wait(piece.wait);
      const soFar = this.text(ctx) + piece.text;
      ctx.db.change(streams, this.streamId, { text: soFar });
      // The first piece after a step goes to the row at once, to change its status. After that,
      // with pieces 300 ms apart, the row is written at every fourth one, when the lag reaches
      // 1200.
      if (this.row(ctx).status !== 'streaming' || this.rowIsBehind >= ROW_LAG) {
        this.rowIsBehind = 0;
        this.change(ctx, { content: soFar, status: 'streaming' });
      }
      const word = isBetweenParagraphs(soFar) && this.takeSteering(ctx);
      if (word) ctx = yield* this.writeText(ctx, piecesOf(`${word}\n\n`));
    }
    return ctx;
  }

  private *takeStep(ctx: MutationContext, { step, begins, takes = STEP_TAKES, waitsFor, done }: Step): Writing<MutationContext> {
    const text = this.text(ctx);
    // Phases are only appended while this stream runs, so the index keeps pointing to this step
    // even when steering adds others behind it.
    const index = this.phases(ctx).length;
    const begun: Phase = { ...step, ...begins?.(ctx, this.row(ctx)), contentOffset: text.length, pending: true };
    const isSearch = step.kind === 'search' || step.kind === 'fetch';
    const sentences = step.kind === 'thought' ? sentencesOf(step) : [];
    // The row gets the full text along with the phase, so that `contentOffset` never points beyond
    // its content. A thought starts with empty text and grows by sentences.
    this.change(ctx, { content: text, status: isSearch ? 'searching' : 'thinking', phases: [...this.phases(ctx), { ...begun, ...(sentences.length > 0 && { text: '' }) }] });

    if (sentences.length > 0) {
      let word: string | undefined;
      for (const [place] of sentences.entries()) {
        ctx = yield* this.wait(SENTENCE_TAKES);
        this.changePhase(ctx, index, { text: sentences.slice(0, place + 1).join(''), durationMs: (place + 1) * SENTENCE_TAKES });
        // The thought goes on meanwhile.
        word ??= this.takeSteering(ctx);
      }
      this.changePhase(ctx, index, { pending: undefined });
      // The answer to what was said in the meantime waits until the thought is over. Only the
      // first find is taken up here; anything said later stays in the waiting rows for the next
      // pause.
      return word ? yield* this.writeText(ctx, piecesOf(`${word}\n\n`)) : ctx;
    }
    if (waitsFor) {
      let words: string | undefined;
      // Only `undefined` means "not yet"; an empty string ends the waiting too.
      while ((words = waitsFor(ctx, this.row(ctx))) === undefined) ctx = yield* this.wait(LOOK_AGAIN);
      this.changePhase(ctx, index, { pending: undefined });
      return yield* this.writeText(ctx, piecesOf(words));
    }
    // By the time it is over, a reply that was stopped may still have this step under way: pictures are painted to the end.
    ctx.after(takes, (later) => {
      const row = later.db.get(messages, this.messageId);
      // Read afresh, so that `done` sees the phase as it is now and not as it was when the step
      // began.
      const begun = row?.phases?.[index];
      if (row?.streamId !== this.streamId || !begun?.pending) return;
      if (!isLive(row) && step.kind !== 'image') return;
      this.changePhase(later, index, { pending: undefined, ...(typeof done === 'function' ? done(later, begun) : done) });
    });
    return yield* this.wait(takes);
  }

  /**
   * Needs a phase of kind `plan` with steps. In a plan of 4 steps, 2 ends step 1 and starts step
   * 2; 4 starts nothing, ends step 3 and with it the whole plan.
   */
  private turnTo(ctx: MutationContext, current: number) {
    const phases = this.phases(ctx);
    const index = phases.findLastIndex(({ kind }) => kind === 'plan');
    const now = Date.now();
    const steps = (phases[index]?.steps as object[]).map((step, place) => {
      // `from` is the index that the next added phase will get, so it marks where this step's own
      // phases begin.
      if (place === current) return { ...step, startedAt: now, from: phases.length };
      return place === current - 1 ? { ...step, endedAt: now } : step;
    });
    this.changePhase(ctx, index, { steps, current, endedAt: current === steps.length ? now : undefined });
  }

  /** Takes up what the person has said meanwhile, and gives the words with which the reply goes on. */
  private takeSteering(ctx: MutationContext): string | undefined {
    const said = ctx.db.find(waiting, { threadId: this.row(ctx).threadId, steer: true });
    if (said.length === 0) return undefined;
    const text = this.text(ctx);
    // Removed in the same transaction that notes them as phases, so nothing is answered twice or
    // sent again as a turn of its own.
    for (const { id } of said) ctx.db.remove(waiting, id);
    const steps = said.map(({ content }) => ({ kind: 'steer', content, contentOffset: text.length }));
    this.change(ctx, { content: text, phases: [...this.phases(ctx), ...steps] });
    return `Understood: “${said.map(({ content }) => content).join('”, “')}”.`;
  }

  /**
   * On an error the words take the place of the content and the text so far moves to `cutOff`,
   * from which `carryOn` can resume. The duration is the sum of the waits, not clock time. 400
   * characters make 100 tokens and a cost of 0.001.
   */
  private finish(ctx: MutationContext, status: 'complete' | 'error' | 'stopped', words = '') {
    const text = this.text(ctx);
    const outputTokens = Math.ceil(text.length / 4);
    this.change(ctx, {
      status,
      ...(status === 'error' ? { content: words, cutOff: text } : { content: text }),
      outputTokens,
      durationMs: this.spent,
      usageCost: outputTokens * 0.00001,
    });
    ctx.db.change(streams, this.streamId, { status: status === 'error' ? 'error' : 'complete' });
    ctx.db.change(threads, this.row(ctx).threadId, { updatedAt: Date.now(), unseen: true });
    // Comes last, when the row is no longer live, since the next turn starts only in a thread
    // without a live reply.
    this.whenOver(ctx);
  }

  private row = (ctx: MutationContext) => ctx.db.get(messages, this.messageId) as Message;
  private text = (ctx: MutationContext) => ctx.db.get(streams, this.streamId)?.text ?? '';
  private phases = (ctx: MutationContext) => this.row(ctx).phases ?? [];
  private change = (ctx: MutationContext, fields: Partial<Message>) => ctx.db.change(messages, this.messageId, fields);

  /**
   * Phases are one field of the row, so the whole list is written back with the one entry merged.
   */
  private changePhase(ctx: MutationContext, index: number, fields: Record<string, unknown>) {
    this.change(ctx, { phases: this.phases(ctx).map((phase, place) => (place === index ? { ...phase, ...fields } : phase)) });
  }
}

/** Not inside a fenced block, where a blank line is part of the code. */
const isBetweenParagraphs = (text: string) => text.endsWith('\n\n') && (text.match(/^ {0,3}(```|~~~)/gm) ?? []).length % 2 === 0;
