import type { SentAttachment } from '@/foundation/backend/message-parts';
import type { Store } from '@/foundation/store';

/** A file that was picked, photographed, pasted or made on this device. */
export interface PickedFile {
  uri: string;
  name: string;
  /** In bytes. */
  size: number;
  /** The media type; may be empty. */
  type: string;
  /** Of a picture, in pixels. */
  width?: number;
  height?: number;
  /** Of a video. */
  durationMs?: number;
  /** Drawn instead of the file. */
  preview?: string;
  /** The item of the phone's photo library that it came from. */
  sourceId?: string;
}

/** A file on its way into a message. */
export interface DraftAttachment {
  id: string;
  name: string;
  /** In bytes; 0 while it is unknown. */
  size: number;
  /** The media type; empty while it is unknown. */
  type: string;
  /** The file on this device; empty while there is none. */
  uri: string;
  /** What is sent in its place, such as a smaller copy. */
  sentUri?: string;
  /** Drawn instead of the file. */
  preview?: string;
  /** The picture, as small as its tile and within this text. It is there when the files on this device are gone. */
  face?: string;
  durationMs?: number;
  sourceId?: string;
  picture: boolean;
  status: 'preparing' | 'uploading' | 'reading' | 'ready' | 'error';
  /** From 0 to 1. It is followed by itself: the draft stays the same record while its upload moves on. */
  progress: Pick<Store<number>, 'get' | 'subscribe'>;
  /** Why it failed, in words. */
  error?: string;
  /** What goes with the message, once it is ready. */
  sent?: SentAttachment;
  /** The file of the person's library that holds the bytes, and whether it was made for this attachment. */
  kept?: { fileId: string; fresh: boolean };
  /** The document or page of the library whose words are attached. */
  library?: { kind: 'document' | 'page'; id: string };
}

/** Why a file was not taken. */
export interface Rejection {
  name: string;
  reason: string;
  /** The day's uploads are used up. */
  limited?: boolean;
}

export type Readiness = 'empty' | 'blocked' | 'ready' | 'busy';

/** Whether the attachments may be sent. One that failed has to be tried again or removed first. */
export function readinessOf(attachments: readonly Pick<DraftAttachment, 'status'>[]): Readiness {
  if (attachments.length === 0) return 'empty';
  if (attachments.some(({ status }) => status === 'error')) return 'blocked';
  return attachments.every(({ status }) => status === 'ready') ? 'ready' : 'busy';
}
