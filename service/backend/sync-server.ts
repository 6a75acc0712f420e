import type { WebSocket } from 'ws';

import type { Backend } from './backend';
import { SyncConnection } from './sync-connection';

/** Gives the account of a session token, or null when it is false, expired or revoked. */
type VerifyToken = (token: string) => { userId: string } | null;

/** How many clients' answers are remembered, for calls that are sent again. */
const SESSIONS = 200;

/** Speaks the `convex` client's sync protocol for all connections of one backend. */
export class SyncServer {
  private readonly connections = new Set<SyncConnection>();
  private readonly sessions = new Map<string, Map<number, object>>();
  private readonly unfollow: () => void;

  constructor(
    readonly backend: Backend,
    readonly verifyToken: VerifyToken,
  ) {
    this.unfollow = backend.follow((writes) => {
      for (const connection of this.connections) connection.noticeWrites(writes);
    });
  }

  accept(socket: WebSocket, origin: string): void {
    const connection = new SyncConnection(this, socket, origin);
    this.connections.add(connection);
    socket.on('close', () => {
      connection.end();
      this.connections.delete(connection);
    });
  }

  /** Breaks off the connections of one account, or all of them, as a lost network does. */
  cut(account?: string): void {
    this.of(account).forEach((connection) => connection.cut());
  }

  /** Lets nothing pass over them for a while, as in a lift. New ones are whole. */
  stall(ms: number, account?: string): void {
    this.of(account).forEach((connection) => connection.stall(ms));
  }

  close(): void {
    this.unfollow();
    this.cut();
  }

  /** What a client's mutations were answered. It sends them again after a lost connection; they must not run twice. */
  answersOf(sessionId: string): Map<number, object> {
    const answers = this.sessions.get(sessionId) ?? new Map<number, object>();
    this.sessions.delete(sessionId);
    this.sessions.set(sessionId, answers);
    const oldest = this.sessions.keys().next().value;
    if (this.sessions.size > SESSIONS && oldest !== undefined) this.sessions.delete(oldest);
    return answers;
  }

  private of(account: string | undefined): SyncConnection[] {
    return [...this.connections].filter((connection) => account === undefined || connection.account === account);
  }
}
