/** A file on its way into a message. */
export interface DraftAttachment {
  id: string;
  name: string;
  /** The media type; empty while it is unknown. */
  type: string;
  /** The file on this device; empty while there is none. */
  uri: string;
  /** Drawn instead of the file. */
  preview?: string;
  picture: boolean;
  status: 'preparing' | 'uploading' | 'reading' | 'ready' | 'error';
}

export type Readiness = 'empty' | 'blocked' | 'ready' | 'busy';

/** Whether the attachments may be sent. One that failed has to be tried again or removed first. */
export function readinessOf(attachments: readonly Pick<DraftAttachment, 'status'>[]): Readiness {
  if (attachments.length === 0) return 'empty';
  if (attachments.some(({ status }) => status === 'error')) return 'blocked';
  return attachments.every(({ status }) => status === 'ready') ? 'ready' : 'busy';
}
