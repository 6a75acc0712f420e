/*
 * Copies or shares a diagram's text, trimmed at its end, and tells the user when that fails.
 */
import { useCopying } from '@/controls/use-copying';
import { tellFailure } from '@/foundation/tell-failure';
import { writeClipboard } from '@/platform/clipboard';
import { share } from '@/platform/share';

/** A diagram's text without the line ends that the fence leaves. */
export const shownSource = (source: string) => source.trimEnd();

function refuse(title: string) {
  tellFailure(title, 'Try again.');
}

export const useCopySource = (source: string) =>
  useCopying('Copy diagram', async () => {
    const isCopied = await writeClipboard(shownSource(source));
    // A failed copy comes back as false and is also handed on to `useCopying`, whereas a failed
    // share throws and is caught below.
    if (!isCopied) refuse('Couldn’t copy the diagram');
    return isCopied;
  });

export async function shareSource(source: string): Promise<void> {
  try {
    await share({ message: shownSource(source) });
  } catch {
    refuse('Couldn’t share the diagram');
  }
}
