import { setStringAsync } from 'expo-clipboard';

/** Puts a text on the clipboard. False when the phone did not take it. */
export async function writeClipboard(text: string): Promise<boolean> {
  try {
    return await setStringAsync(text);
  } catch {
    return false;
  }
}
