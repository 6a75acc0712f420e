import { CLOSE, closeReason, REASON_WORDS, reconnectWait, UNREACHABLE, type Reason } from './reasons';
import { Rpc, RpcError } from './rpc';
import type { Ticket } from './ticket';

export type ConnectionState =
  | { kind: 'connecting' }
  | { kind: 'open' }
  | { kind: 'down'; reason: Reason; message: string };

interface StreamSpec {
  tag: string;
  /** Made anew for every start. */
  payload: () => unknown;
  onValues: (values: unknown[]) => void;
  /** A stream that ended, in failure or not, starts again unless this says "stop". */
  onEnd?: (error?: RpcError) => 'stop' | 'retry';
}

/** A line to one of the person's computers that mends itself. */
export interface Connection {
  /** Another object only when something changed. */
  readonly state: ConnectionState;
  subscribe(listener: () => void): () => void;
  /** Waits until the line is open. Fails with an `RpcError`; what was under way when the line broke isn't sent again. */
  call(tag: string, payload: unknown): Promise<unknown>;
  /** Goes on over every new socket until it is called off. */
  stream(spec: StreamSpec): () => void;
  /** Tries now instead of at the end of the wait. */
  poke(): void;
  close(): void;
}

interface Timers {
  setTimeout(run: () => void, ms: number): unknown;
  clearTimeout(timer: unknown): void;
  now(): number;
}

interface Options {
  /** Called for every socket. */
  ticket: () => Promise<Ticket>;
  WebSocket?: new (address: string) => WebSocket;
  timers?: Timers;
}

interface RunningStream {
  spec: StreamSpec;
  stop?: () => void;
  restart?: unknown;
  /** How often it ended since it last brought something. */
  failures: number;
}

const KEEP_ALIVE = 5000;
const SILENCE = 25_000;
const OPEN_WAIT = 15_000;
const LASTED = 10_000;

const SILENT = 4000;
const DONE = 1000;

const PLATFORM_TIMERS: Timers = {
  setTimeout: (run, ms) => setTimeout(run, ms),
  clearTimeout: (timer) => clearTimeout(timer as ReturnType<typeof setTimeout>),
  now: () => Date.now(),
};

const lost = (message = UNREACHABLE) => new RpcError(message, undefined, true);

export const createConnection = (options: Options): Connection => new RelayConnection(options);

class RelayConnection implements Connection {
  state: ConnectionState = { kind: 'connecting' };

  private readonly getTicket: Options['ticket'];
  private readonly Socket: NonNullable<Options['WebSocket']>;
  private readonly timers: Timers;

  private readonly listeners = new Set<() => void>();
  private readonly streams = new Set<RunningStream>();
  private readonly waiting = new Set<(rpc: Rpc | null) => void>();

  private socket: WebSocket | null = null;
  /** Only while the socket is open: what is sent before is lost. */
  private rpc: Rpc | null = null;

  private closed = false;
  /** Goes up with every attempt and every broken socket, so that late answers to earlier ones are told apart. */
  private generation = 0;
  private attempts = 0;
  /** A refused ticket is replaced at once, but only once until the far side has been heard again. */
  private replacedTicket = false;
  private openedAt: number | null = null;
  private heardAt = 0;
  private reconnecting: unknown;
  private keepingAlive: unknown;

  constructor({ ticket, WebSocket: Socket = WebSocket, timers = PLATFORM_TIMERS }: Options) {
    this.getTicket = ticket;
    this.Socket = Socket;
    this.timers = timers;
    void this.attempt();
  }

  subscribe(listener: () => void): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  call(tag: string, payload: unknown): Promise<unknown> {
    if (this.rpc) return this.rpc.call(tag, payload);
    if (this.closed) return Promise.reject(lost());
    return new Promise((resolve, reject) => {
      const go = (rpc: Rpc | null) => {
        this.timers.clearTimeout(timer);
        this.waiting.delete(go);
        if (rpc) rpc.call(tag, payload).then(resolve, reject);
        else reject(lost(this.state.kind === 'down' && !this.closed ? this.state.message : undefined));
      };
      const timer = this.timers.setTimeout(() => go(null), OPEN_WAIT);
      this.waiting.add(go);
    });
  }

  stream(spec: StreamSpec): () => void {
    const stream: RunningStream = { spec, failures: 0 };
    if (!this.closed) this.streams.add(stream);
    this.start(stream);
    return () => {
      if (!this.streams.delete(stream)) return;
      this.timers.clearTimeout(stream.restart);
      stream.stop?.();
    };
  }

  poke(): void {
    if (this.closed || this.state.kind !== 'down') return;
    this.timers.clearTimeout(this.reconnecting);
    this.attempts = 0;
    void this.attempt();
  }

  close(): void {
    if (this.closed) return;
    this.closed = true;
    const { socket } = this;
    this.drop(DONE, '');
    if (socket) hangUp(socket, DONE, 'done');
    this.streams.clear();
    this.listeners.clear();
    this.release(null);
  }

  private async attempt(): Promise<void> {
    if (this.closed) return;
    this.generation += 1;
    const { generation } = this;
    const isCurrent = () => generation === this.generation && !this.closed;
    if (this.state.kind !== 'open') this.setState({ kind: 'connecting' });

    let ticket: Ticket;
    try {
      ticket = await this.getTicket();
    } catch (error) {
      if (isCurrent()) this.reconnectLater(...ticketFailure(error));
      return;
    }
    if (!isCurrent()) return;

    let socket: WebSocket;
    try {
      socket = new this.Socket(`${ticket.url}?ticket=${encodeURIComponent(ticket.ticket)}`);
    } catch {
      this.reconnectLater('lost', UNREACHABLE);
      return;
    }
    this.socket = socket;
    socket.onopen = () => this.opened(socket);
    socket.onmessage = ({ data }: MessageEvent) => {
      this.heardAt = this.timers.now();
      this.replacedTicket = false;
      if (typeof data === 'string') this.rpc?.receive(data);
    };
    // An error is followed by the close.
    socket.onerror = () => {};
    socket.onclose = ({ code, reason }: CloseEvent) => this.drop(code, reason ?? '');
    // One that never opens is silent, too: the system may wait minutes for it.
    this.heardAt = this.timers.now();
    this.keepAlive();
  }

  private opened(socket: WebSocket): void {
    this.openedAt = this.heardAt = this.timers.now();
    const rpc = new Rpc(socket);
    this.rpc = rpc;
    this.setState({ kind: 'open' });
    for (const stream of [...this.streams]) this.start(stream);
    // A call may have come while the state was "open" and its socket wasn't, so a change of state wakes nobody.
    if (this.rpc !== rpc) return;
    this.release(rpc);
  }

  private keepAlive(): void {
    this.keepingAlive = this.timers.setTimeout(() => {
      const { socket } = this;
      if (!socket) return;
      if (this.timers.now() - this.heardAt > SILENCE) {
        this.drop(SILENT, '');
        hangUp(socket, SILENT, 'silent');
        return;
      }
      this.rpc?.ping();
      this.keepAlive();
    }, KEEP_ALIVE);
  }

  /** The socket is gone. */
  private drop(code: number, words: string): void {
    const { socket, rpc, timers } = this;
    this.generation += 1;
    timers.clearTimeout(this.reconnecting);
    timers.clearTimeout(this.keepingAlive);
    if (socket) socket.onopen = socket.onmessage = socket.onerror = socket.onclose = null;
    this.socket = null;
    this.rpc = null;

    const isTicketRefused = code === CLOSE.ticket;
    const { reason, message } = closeReason(code, words);
    const tellsWhy = !this.closed && !isTicketRefused;
    for (const stream of this.streams) {
      stream.stop = undefined;
      timers.clearTimeout(stream.restart);
    }
    const lasted = this.openedAt !== null && timers.now() - this.openedAt > LASTED;
    this.openedAt = null;

    if (!this.closed) {
      if (lasted) this.attempts = 0;
      if (isTicketRefused && !this.replacedTicket) {
        this.replacedTicket = true;
        void this.attempt();
      } else this.reconnectLater(reason, message);
    }
    // Last, because those who hear of it may close the line or call again.
    rpc?.end(lost(tellsWhy ? message : undefined));
  }

  private reconnectLater(reason: Reason, message: string): void {
    const wait = reconnectWait(reason, this.attempts);
    this.attempts += 1;
    this.reconnecting = this.timers.setTimeout(() => void this.attempt(), wait);
    this.setState({ kind: 'down', reason, message });
  }

  private start(stream: RunningStream): void {
    const { rpc } = this;
    if (!rpc || !this.streams.has(stream)) return;
    const { spec } = stream;
    let payload: unknown;
    try {
      payload = spec.payload();
    } catch {
      return;
    }
    stream.stop = rpc.stream(
      spec.tag,
      payload,
      (values) => {
        stream.failures = 0;
        spec.onValues(values);
      },
      (error) => {
        if (error?.lost || this.rpc !== rpc || !this.streams.has(stream)) return;
        stream.stop = undefined;
        if (spec.onEnd?.(error) === 'stop') {
          this.streams.delete(stream);
          return;
        }
        if (this.rpc !== rpc) return;
        const wait = Math.min(30_000, 1000 * 2 ** Math.min(stream.failures, 5));
        stream.failures += 1;
        stream.restart = this.timers.setTimeout(() => this.start(stream), wait);
      },
    );
  }

  private release(rpc: Rpc | null): void {
    for (const go of [...this.waiting]) go(rpc);
  }

  private setState(next: ConnectionState): void {
    const { state } = this;
    const isSame =
      next.kind === 'down'
        ? state.kind === 'down' && state.reason === next.reason && state.message === next.message
        : state.kind === next.kind;
    if (isSame) return;
    this.state = next;
    for (const listener of [...this.listeners]) listener();
  }
}

function hangUp(socket: WebSocket, code: number, reason: string): void {
  try {
    socket.close(code, reason);
  } catch {
    // It was closed already.
  }
}

function ticketFailure(error: unknown): [Reason, string] {
  const named = (error as { reason?: unknown } | null)?.reason;
  const reason = typeof named === 'string' && Object.hasOwn(REASON_WORDS, named) ? (named as Reason) : 'refused';
  return [reason, (error instanceof Error && error.message) || REASON_WORDS[reason]];
}
