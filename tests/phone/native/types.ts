export type Platform = 'ios' | 'android';
export type Props = Record<string, any>;

/** Where a view stands in its parent, and on the screen. */
export interface Frame {
  x: number;
  y: number;
  width: number;
  height: number;
  pageX: number;
  pageY: number;
}

/** A view, for as long as it is on the screen. */
export interface View {
  tag: number;
  name: string;
  /** React's own end of it, to which its events go. */
  instance: unknown;
  props: Props;
  children: View[];
  parent?: View;
  frame?: Frame;
  /** What animations have changed since React drew it. */
  animated?: Props;
  /** What stands in a text field. */
  text?: string;
}

/** React makes another node for each change to a view. It holds the node by its handle alone. */
export interface Node {
  view: View;
  props: Props;
  children: Node[];
  handle: object;
}

/** What the native side of one Expo module offers, by its own source. */
export interface Declared {
  sync: string[];
  async: string[];
  properties: string[];
}
export interface DeclaredModule extends Declared {
  classes: Record<string, Declared>;
  views: Record<string, { props: string[]; events: string[]; functions: string[] }>;
}

export interface HttpRequest {
  url: string;
  method: string;
  headers: Iterable<[string, string]>;
  body?: string | Uint8Array;
}

export interface HttpListener {
  response(status: number, headers: [string, string][], statusText: string): void;
  data(bytes: Uint8Array): void;
  end(error?: string): void;
}

export interface Socket {
  send(text: string): void;
  close(code?: number, reason?: string): void;
}

/** What the native side gets from outside the engine that it runs in. */
export interface Host {
  platform: Platform;
  /** A screen reader is given something to say. */
  announce(words: string): void;
  now(): number;
  setTimeout(run: (...args: unknown[]) => void, ms?: number, ...args: unknown[]): number;
  setInterval(run: () => void, ms?: number): number;
  clearTimer(id: number): void;
  queueMicrotask(run: () => void): void;
  fault(words: string): void;
  /** The nodes by their handles, which animations hold, too. */
  nodes: WeakMap<object, Node>;
  modules: Record<string, DeclaredModule>;
  request(request: HttpRequest, listener: HttpListener): () => void;
  connect(url: string, protocols: string[], tell: (event: string, body: Props) => void): Socket;
  /** What it keeps. A file that is written on a full phone is emptied first all the same, and the write refused. */
  storage: { files: Map<string, string | Uint8Array | null>; isFull: boolean; refused: number };
  /** A file that came with the app, by its hash. */
  readAsset(hash: string): string;
  random(bytes: Uint8Array): void;
  digest(algorithm: string, data: Uint8Array): Uint8Array;
  /** Gives each view its frame. */
  layOut(): void;
  drawn(): void;
  command(view: View, name: string, args: unknown[]): void;
  /** How urgent React should take the event that it is just told of. */
  priority(): number;
  installWorklets(): void;
  installReanimated(): void;
}
