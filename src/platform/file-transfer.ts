import { File, UploadType } from 'expo-file-system';

export interface Transfer {
  url: string;
  /** The file on this device. */
  uri: string;
  type: string;
  onProgress?: (sent: number, total: number) => void;
  signal?: AbortSignal;
}

export interface TransferAnswer {
  status: number;
  body: string;
}

/** Sends a file's bytes as they are. Fails when the server can't be reached, and when the signal calls it off. */
export async function sendFile({ url, uri, type, onProgress, signal }: Transfer): Promise<TransferAnswer> {
  const task = new File(uri).createUploadTask(url, {
    httpMethod: 'POST',
    uploadType: UploadType.BINARY_CONTENT,
    headers: { 'Content-Type': type },
    sessionType: 'foreground',
    onProgress: onProgress && (({ bytesSent, totalBytes }) => onProgress(bytesSent, totalBytes)),
    signal,
  });
  try {
    return await task.uploadAsync();
  } finally {
    task.release();
  }
}
