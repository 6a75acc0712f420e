import { localFile } from '@/platform/local-file';

/** The local file that was sent as an attachment, for as long as it is there. */
export function previewIn(previews: Map<string, string>, attachmentId: string): string | undefined {
  const address = previews.get(attachmentId);
  if (address === undefined || isThere(address)) return address;
  previews.delete(attachmentId);
  return undefined;
}

function isThere(address: string): boolean {
  if (!/^(file|blob):/.test(address)) return true;
  try {
    return localFile.exists(address);
  } catch {
    return false;
  }
}
