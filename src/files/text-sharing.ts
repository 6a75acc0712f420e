import { setStringAsync } from 'expo-clipboard';

import { showAlert } from '@/platform/alert';
import { share } from '@/platform/share';

/** Puts a text on the clipboard. False when that failed, which the person has then been told. */
export async function copyWords(text: string): Promise<boolean> {
  try {
    await setStringAsync(text);
    return true;
  } catch {
    showAlert('Couldn’t copy the message', 'Try again.');
    return false;
  }
}

export async function shareWords(text: string): Promise<void> {
  try {
    await share({ message: text });
  } catch {
    showAlert('Couldn’t share the message', 'Try again.');
  }
}
