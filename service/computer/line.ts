/*
 * Answers requests that arrive as JSON frames on a socket. A `Request` finds its method by tag,
 * and its result goes back as one `Exit`; a stream sends its batches as `Chunk` frames before
 * that. `stream` and the incoming `Ack` and `Interrupt` frames meet in the map of open streams,
 * keyed by request id.
 */
import type { WebSocket } from 'ws';

import { Refusal, type Computer, type Method } from './computer';
import { METHODS } from './methods';

type Frame = { _tag?: string; id?: string; requestId?: string; tag?: string; payload?: unknown };

/** What the far side does instead of answering. */
export type LineFault = { close?: number; reason?: string; silent?: boolean; defect?: string };

/** The coding tool's end of one socket. */
export class Line {
  private readonly streams = new Map<string, { values: AsyncIterator<unknown>; acknowledged?: () => void }>();
  private fault: LineFault = {};

  constructor(
    private readonly socket: WebSocket,
    private readonly computer: Computer,
  ) {
    socket.on('message', (data) => this.receive(JSON.parse(String(data)) as Frame));
    socket.on('close', () => {
      for (const id of this.streams.keys()) this.interrupt(id);
    });
    // Without a listener, Node would throw on an `error` event.
    socket.on('error', () => {});
  }

  suffer(fault: LineFault): void {
    this.fault = fault;
    // The defect goes out before the socket is closed, because `send` drops whatever comes once it
    // isn't open.
    if (fault.defect !== undefined) this.send({ _tag: 'Defect', defect: fault.defect });
    if (fault.close !== undefined) this.socket.close(fault.close, fault.reason);
  }

  private receive({ _tag: kind, id = '', requestId = '', tag = '', payload }: Frame) {
    if (this.fault.silent) return;
    if (kind === 'Ping') this.send({ _tag: 'Pong' });
    else if (kind === 'Request') void this.answer(id, tag, payload);
    else if (kind === 'Ack') this.streams.get(requestId)?.acknowledged?.();
    else if (kind === 'Interrupt') this.interrupt(requestId);
  }

  private async answer(id: string, tag: string, payload: unknown) {
    try {
      const method: Method | undefined = METHODS[tag];
      if (!method) throw new Refusal(`This computer doesn’t know ${tag}.`, 'UnknownMethod');
      const answer = method(payload as never, this.computer);
      const value = isStream(answer) ? await this.stream(id, answer) : await answer;
      this.exit(id, { _tag: 'Success', value });
    } catch (error) {
      if (!(error instanceof Refusal)) console.error(error);
      // A refusal reaches the tool as an expected failure with its tag and words; anything else
      // thrown is logged and sent as a defect.
      const cause = error instanceof Refusal ? { _tag: 'Fail', error: { _tag: error.tag, message: error.message } } : { _tag: 'Die', defect: String(error) };
      this.exit(id, { _tag: 'Failure', cause: [cause] });
    }
  }

  /** Sends a batch only when the one before it has been acknowledged. */
  private async stream(id: string, batches: AsyncIterable<unknown>) {
    const values = batches[Symbol.asyncIterator]();
    const stream: { values: AsyncIterator<unknown>; acknowledged?: () => void } = { values };
    this.streams.set(id, stream);
    for (let next = await values.next(); !next.done && this.streams.has(id); next = await values.next()) {
      // The resolver is in place before the chunk is sent, so its `Ack` can't come too early.
      const acknowledged = new Promise<void>((resolve) => (stream.acknowledged = resolve));
      this.send({ _tag: 'Chunk', requestId: id, values: next.value });
      await acknowledged;
    }
    this.streams.delete(id);
  }

  private interrupt(id: string) {
    const stream = this.streams.get(id);
    this.streams.delete(id);
    // Frees a `stream` that is waiting for an `Ack` which may never come. It goes on only after
    // this method has run, when the iterator has already been told to return, and then finds its
    // entry gone and stops.
    stream?.acknowledged?.();
    void stream?.values.return?.();
  }

  /** The end of a request comes in a list, as the tool sends what is due at the same time. */
  private exit(requestId: string, exit: object) {
    this.send([{ _tag: 'Exit', requestId, exit }]);
  }

  private send(frames: object) {
    if (!this.fault.silent && this.socket.readyState === this.socket.OPEN) this.socket.send(JSON.stringify(frames));
  }
}

const isStream = (answer: unknown): answer is AsyncIterable<unknown> => typeof answer === 'object' && answer !== null && Symbol.asyncIterator in answer;
