import type { ConvexReactClient } from 'convex/react';

/** The backend client's connection, as far as a wake needs it. */
export interface SocketHandle {
  /** "disconnected" while the client waits to try again. */
  state(): string;
  /** Connects at once, without waiting for the client's own delay. */
  reconnectNow(): void;
  /** Says whether it paused the connection: one that was paused already belongs to somebody else. */
  pause(): boolean;
  resume(): void;
  watch(listener: () => void): () => void;
}

/** Members of the client that its types hide. Any of them may be gone after an update of the package. */
interface Connection {
  webSocketManager: {
    socketState(): string;
    tryReconnectImmediately(): void;
    pause?(): void;
    resume?(): void;
    socket?: { paused?: string };
  };
  /** What the client has told the server of its queries and its session. */
  state?: { pause?(): void };
}

export function socketOf(client: ConvexReactClient): SocketHandle | undefined {
  const connection = connectionOf(client);
  if (!connection) return undefined;
  const { webSocketManager: manager, state: told } = connection;

  return {
    state: () => manager.socketState(),
    reconnectNow: () => manager.tryReconnectImmediately(),
    pause() {
      if (!manager.pause || !manager.resume || !told?.pause || manager.socket?.paused !== 'no') return false;
      manager.pause();
      // As the client does itself: what is subscribed meanwhile would be counted as told, and never be.
      told.pause();
      return true;
    },
    resume: () => manager.resume?.(),
    watch: (listener) => client.subscribeToConnectionState(listener),
  };
}

function connectionOf(client: ConvexReactClient): Connection | undefined {
  try {
    const { sync } = client as unknown as { sync: Connection };
    const isWhole = 'socketState' in sync.webSocketManager && 'tryReconnectImmediately' in sync.webSocketManager;
    return isWhole ? sync : undefined;
  } catch {
    return undefined;
  }
}
