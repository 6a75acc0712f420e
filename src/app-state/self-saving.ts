import { isCutOff } from '@/foundation/backend/errors';
import { forgetOnSignOut, whileHere } from '@/foundation/forget-user';

import { endWords, giveBack, wordsAt, writeWords, type Place } from './begun-words';

/** A text that is saved as it is typed. */
export interface SavedText {
  place: Place;
  /** What is stored by now. It must not come from before the last connection. */
  look: () => Promise<string>;
  /** Over the present connection or not at all: before the next one somebody else may write. */
  save: (text: string) => Promise<unknown>;
  /** Keeps the text of another device elsewhere, such as in a version. Without it both stand in one text. */
  setAside?: (stored: string) => Promise<unknown>;
}

const running = new Map<string, Promise<void>>();
forgetOnSignOut('texts that are being saved', () => running.clear());

/** Comes true when everything is stored that is written there, also what is typed meanwhile. */
export function saveWords(text: SavedText): Promise<void> {
  const { at } = text.place;
  const saving = running.get(at) ?? untilStored(text).finally(() => running.delete(at));
  running.set(at, saving);
  return saving;
}

async function untilStored({ place, look, save, setAside }: SavedText): Promise<void> {
  for (;;) {
    try {
      const stored = await whileHere(look());
      const words = wordsAt(place.at);
      if (!words) return;
      if (words.text === stored) return endWords(place.at);
      // A save may have arrived unseen. Anything else is of another device, and stays above what was written here.
      const isKnown = [words.over ?? '', words.more?.sent].includes(stored);
      if (!isKnown && !setAside) giveBack(place, { text: stored, over: stored });
      else {
        if (!isKnown) await whileHere(setAside!(stored));
        writeWords(place, { over: stored, more: { sent: words.text } });
        await whileHere(save(words.text));
      }
    } catch (error) {
      if (!isCutOff(error)) throw error;
    }
  }
}
