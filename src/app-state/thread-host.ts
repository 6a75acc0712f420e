import type { Answer, SentAttachment } from '@/foundation/backend/message-parts';

/** A message that some part of the app sends in the open chat, as if it had been typed. */
export interface SaidMessage {
  text: string;
  attachments?: readonly SentAttachment[];
  /** The question of a reply that it answers. */
  answering?: { messageId: string; answers: Answer[] };
  /** Called once the backend has it. */
  onSent?: () => void;
}

/** What the home screen does for any part of the app that doesn't know it. */
export interface ThreadHost {
  openThread(threadId: string): void;
  /** With `compose` the composer is ready for a new chat in the project. */
  openProject(projectId: string, options?: { compose?: boolean }): void;
  openPlans(reason?: string): void;
  /** Comes true when the message was sent. */
  say(message: SaidMessage): Promise<boolean>;
}

let registered: ThreadHost | null = null;

/** The home screen, while there is one. */
export const threadHost = () => registered;

/** Registers the home screen until the returned function is called, unless another one has come in its place. */
export function setThreadHost(host: ThreadHost): () => void {
  registered = host;
  return () => {
    if (registered === host) registered = null;
  };
}
