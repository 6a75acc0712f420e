import { attempt } from '@/foundation/attempt';

import type { SocketHandle } from './socket-handle';
import type { TokenShare } from './token-share';

/** How long after the return a dropped connection is helped up. */
export const WATCH_MS = 8000;
/** Without a limit, a phone that came back without a network would try without a pause. */
const MAX_RECONNECTS = 3;
/** The longest time that the connection is held back for a fresh token. */
const TOKEN_WAIT_MS = 4000;

/**
 * Brings the connection back after the app slept: reconnects at once where the client would wait, and, when the token
 * is about to run out, holds the connection until a fresh one is there. Answers what stops it.
 */
export function wake(socket: SocketHandle, tokens: TokenShare): () => void {
  let stopped = false;
  let reconnects = 0;
  let paused = false;
  let waitTimer: ReturnType<typeof setTimeout> | undefined;

  const reconnect = () => {
    if (stopped || reconnects >= MAX_RECONNECTS) return;
    attempt(() => {
      if (socket.state() !== 'disconnected') return;
      reconnects += 1;
      socket.reconnectNow();
    });
  };

  const release = () => {
    if (!paused) return;
    paused = false;
    clearTimeout(waitTimer);
    // The client reports its own failures: a wake only tries to be quicker.
    attempt(socket.resume);
  };

  reconnect();
  const unwatch = socket.watch(reconnect);
  const watchTimer = setTimeout(unwatch, WATCH_MS);

  if (tokens.isStale()) {
    paused = attempt(socket.pause) ?? false;
    if (paused) waitTimer = setTimeout(release, TOKEN_WAIT_MS);
    // A turn later, so that the backend client has taken the token in before it speaks again.
    void tokens.refresh().then(() => setTimeout(release, 0));
  }

  return () => {
    stopped = true;
    unwatch();
    clearTimeout(watchTimer);
    release();
  };
}
