import { record, text } from '@/foundation/readers';

/** The failure of a request to one of the person's computers. */
export class RpcError extends Error {
  override readonly name = 'RpcError';

  constructor(
    message: string,
    /** The computer's own name for what went wrong. */
    readonly tag?: string,
    /** The way to the computer broke; it hasn't refused anything. */
    readonly lost = false,
  ) {
    super(message);
  }
}

type Pending =
  | { resolve: (value: unknown) => void; reject: (error: RpcError) => void }
  | { onValues: (values: unknown[]) => void; onEnd: (error?: RpcError) => void };

const HIT_AN_ERROR = 'Dovra Code hit an error.';

/** Requests to a computer over one socket: each is answered once, or by batches of values and an end. */
export class Rpc {
  private count = 0;
  private readonly pending = new Map<string, Pending>();
  private ended: RpcError | undefined;

  constructor(private readonly socket: { send: (text: string) => void }) {}

  call(tag: string, payload: unknown): Promise<unknown> {
    return new Promise((resolve, reject) => {
      if (this.ended) reject(this.ended);
      else this.request(tag, payload, { resolve, reject });
    });
  }

  /** Gives what calls the stream off; it then ends without a word. */
  stream(
    tag: string,
    payload: unknown,
    onValues: (values: unknown[]) => void,
    onEnd: (error?: RpcError) => void,
  ): () => void {
    const { ended } = this;
    if (ended) {
      void Promise.resolve().then(() => onEnd(ended));
      return () => {};
    }
    const id = this.request(tag, payload, { onValues, onEnd });
    return () => {
      if (this.pending.delete(id)) this.send({ _tag: 'Interrupt', requestId: id });
    };
  }

  ping(): void {
    this.send({ _tag: 'Ping' });
  }

  /** Takes the text of one message: a frame or a list of them. */
  receive(message: string): void {
    let frames: unknown;
    try {
      frames = JSON.parse(message);
    } catch {
      return;
    }
    for (const frame of Array.isArray(frames) ? frames : [frames]) {
      const read = record(frame);
      if (read) this.handle(read);
    }
  }

  end(error: RpcError): void {
    if (this.ended) return;
    this.ended = error;
    const cut = [...this.pending.values()];
    this.pending.clear();
    for (const request of cut) {
      if ('reject' in request) request.reject(error);
      else request.onEnd(error);
    }
  }

  private request(tag: string, payload: unknown, pending: Pending): string {
    this.count += 1;
    const id = String(this.count);
    this.send({ _tag: 'Request', id, tag, payload, headers: [] });
    this.pending.set(id, pending);
    return id;
  }

  private send(frame: object): void {
    if (this.ended) return;
    try {
      this.socket.send(JSON.stringify(frame));
    } catch {
      // The socket is closing, and says so itself.
    }
  }

  private handle(frame: Record<string, unknown>): void {
    if (frame._tag === 'Defect') return this.end(failureOf([{ _tag: 'Die', defect: frame.defect }]));
    const id = frame.requestId;
    if (typeof id !== 'string') return;
    const request = this.pending.get(id);

    if (frame._tag === 'Chunk') {
      // The computer sends no more before it has this.
      this.send({ _tag: 'Ack', requestId: id });
      if (request && 'onValues' in request && Array.isArray(frame.values) && frame.values.length > 0) {
        request.onValues(frame.values);
      }
    } else if (frame._tag === 'Exit' && request) {
      this.pending.delete(id);
      const exit = record(frame.exit);
      const error = exit?._tag === 'Success' ? undefined : failureOf(exit?.cause);
      if ('onEnd' in request) request.onEnd(error);
      else if (error) request.reject(error);
      else request.resolve(exit?.value);
    }
  }
}

/** The first of the causes that says anything. */
function failureOf(causes: unknown): RpcError {
  for (const cause of Array.isArray(causes) ? causes : [causes]) {
    const entry = record(cause);
    if (entry?._tag === 'Fail') {
      const error = record(entry.error) ?? {};
      return new RpcError(refusalWords(error), typeof error._tag === 'string' ? error._tag : undefined);
    }
    if (entry?._tag === 'Die') return new RpcError(defectWords(entry.defect), 'Defect');
    if (entry?._tag === 'Interrupt') return new RpcError('It was stopped.', 'Interrupt');
  }
  return new RpcError(HIT_AN_ERROR);
}

function refusalWords({ message, detail, reason, _tag: tag }: Record<string, unknown>): string {
  if (typeof message === 'string' && message.trim()) return message;
  if (typeof detail === 'string' && detail.trim()) {
    return typeof reason === 'string' ? `${detail.trim()} (${reason})` : detail.trim();
  }
  return typeof tag === 'string' ? tag : 'Dovra Code turned that down.';
}

function defectWords(defect: unknown): string {
  const words = typeof defect === 'string' ? defect : text(record(defect)?.message);
  return words?.trim().split('\n', 1)[0] || HIT_AN_ERROR;
}
