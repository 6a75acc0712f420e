import { setStringAsync } from 'expo-clipboard';

/**
 * Puts a text on the clipboard, which may still have to be made; null leaves the clipboard as it is. False when the text
 * isn't there.
 */
export async function writeClipboard(text: string | Promise<string | null>): Promise<boolean> {
  try {
    if (typeof text !== 'string' && typeof ClipboardItem === 'function') return await writeComing(text);
    const words = await text;
    return words !== null && (await setStringAsync(words));
  } catch {
    return false;
  }
}

/** Safari takes a text only in a press itself, or one that was announced there. */
async function writeComing(text: Promise<string | null>): Promise<true> {
  const content = text.then((words) => {
    if (words === null) throw new Error('There is nothing to copy.');
    return new Blob([words], { type: 'text/plain' });
  });
  await navigator.clipboard.write([new ClipboardItem({ 'text/plain': content })]);
  return true;
}
