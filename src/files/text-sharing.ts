import { tellFailure } from '@/foundation/tell-failure';
import { writeClipboard } from '@/platform/clipboard';
import { share } from '@/platform/share';

/** Puts a text on the clipboard. False when that failed, which the person has then been told. */
export async function copyWords(text: string): Promise<boolean> {
  const isCopied = await writeClipboard(text);
  if (!isCopied) tellFailure('Couldn’t copy the message', 'Try again.');
  return isCopied;
}

export async function shareWords(text: string): Promise<void> {
  try {
    await share({ message: text });
  } catch {
    tellFailure('Couldn’t share the message', 'Try again.');
  }
}
