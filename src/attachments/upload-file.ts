import { record } from '@/foundation/readers';
import { sendFile, type Transfer } from '@/platform/file-transfer';

/** "unreachable": the file did not get there. "refused": it was not taken. "spent": the address is good no more. */
export class UploadError extends Error {
  override name = 'UploadError';
  constructor(
    readonly reason: 'unreachable' | 'refused' | 'spent',
    message: string,
  ) {
    super(message);
  }
}

export interface Upload extends Omit<Transfer, 'onProgress'> {
  /** From 0 to 1. */
  onProgress?: (fraction: number) => void;
}

export const uploadFraction = (sent: number, total: number) => (total > 0 ? Math.min(1, sent / total) : 0);

/** Sends a file to a one-time address of the storage and gives its storage id. */
export async function uploadFile({ onProgress, ...file }: Upload): Promise<string> {
  const { status, body } = await sendFile({
    ...file,
    onProgress:
      onProgress &&
      ((sent, total) => {
        if (total > 0) onProgress(uploadFraction(sent, total));
      }),
  }).catch((error: unknown) => {
    if (file.signal?.aborted) throw error;
    throw new UploadError('unreachable', error instanceof Error ? error.message : String(error));
  });
  // A browser tries a broken transfer again by itself, which uses the address up.
  if (status === 401 || status === 403) throw new UploadError('spent', `Upload answered ${status}.`);
  if (status < 200 || status > 299) throw new UploadError('refused', `Upload answered ${status}.`);
  const storageId = storageIdIn(body);
  if (storageId === null) throw new UploadError('refused', 'Upload answered without a storage id.');
  return storageId;
}

function storageIdIn(body: string): string | null {
  try {
    const id = record(JSON.parse(body))?.storageId;
    return typeof id === 'string' ? id : null;
  } catch {
    return null;
  }
}
