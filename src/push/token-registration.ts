interface Options<Token, Client> {
  /** Tells two tokens apart. */
  keyOf(token: Token): string;
  /** Whether the person allows notifications. */
  allowed(): Promise<boolean>;
  /** The phone's token as it is now. */
  askSystem(): Promise<Token>;
  /** `isWanted` turns false when the person leaves meanwhile. */
  register(token: Token, client: Client, isWanted: () => boolean): Promise<void>;
  failed(error: unknown): void;
}

/**
 * Registers the phone's token, each one once and one at a time. What is under way when the person leaves counts for
 * nobody, and the next one doesn't wait for it.
 */
export function createTokenRegistration<Token, Client>(options: Options<Token, Client>) {
  let registered: string | null = null;
  let running: Promise<boolean> | null = null;
  let pending: { client: Client; token: Token } | null = null;
  let generation = 0;

  /** True once the phone's token is registered. Without a token the system is asked for it. */
  function request(client: Client, token?: Token): Promise<boolean> {
    if (token !== undefined && options.keyOf(token) === registered) return Promise.resolve(true);
    if (!running) return start(client, token);
    if (token !== undefined) pending = { client, token };
    return running;
  }

  function start(client: Client, token?: Token): Promise<boolean> {
    const born = generation;
    const isWanted = () => born === generation;
    running = run(client, token, isWanted).then((done) => {
      if (isWanted()) startPending();
      return done;
    });
    return running;
  }

  function startPending() {
    const next = pending;
    running = null;
    pending = null;
    if (next && options.keyOf(next.token) !== registered) void start(next.client, next.token);
  }

  async function run(client: Client, given: Token | undefined, isWanted: () => boolean): Promise<boolean> {
    try {
      if (!(await options.allowed())) return false;
      const token = given ?? (await options.askSystem());
      if (!isWanted()) return false;
      const key = options.keyOf(token);
      if (key === registered) return true;
      await options.register(token, client, isWanted);
      if (isWanted()) registered = key;
      return isWanted();
    } catch (error) {
      options.failed(error);
      return false;
    }
  }

  function forget(): void {
    generation += 1;
    registered = null;
    running = null;
    pending = null;
  }

  return { request, forget };
}
