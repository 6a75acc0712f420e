import { LostLine } from '@/foundation/backend/line';
import { forgetOnSignOut, whileHere } from '@/foundation/forget-user';
import { bothBlocks, hasNews, mergeBlocks, myBlocks, saysSame, theirBlocks, type Choose, type Merged } from '@/foundation/merge-blocks';
import { oneByOne } from '@/foundation/one-by-one';

import { begunWords, endWords, writeWords, type Place, type Words } from './begun-words';

/** A text that is saved as it is typed. Whatever tells that it belongs to nothing any more gives null. */
export interface SavedText {
  place: Place;
  /** What is stored by now. The answer must have come over the line just now. */
  look: () => Promise<string | null>;
  save: (text: string) => Promise<unknown>;
  /** Keeps a text elsewhere, such as in a version, that isn't to be the newest. Without it both stand in one text. */
  setAside?: (text: string, isStored: boolean) => Promise<unknown>;
  /** Whether another device has done so with a text of this one. */
  isAside?: (text: string) => Promise<boolean>;
  /** Takes what was written and has no place any more. */
  bringAway?: (words: Words) => void;
}

/** White space around a text makes no difference. */
const isSame = (one: string, other: string) => one.trim() === other.trim();

const sentOf = ({ more }: Words) => (typeof more?.sent === 'string' ? more.sent : undefined);

/** Whether the backend has all of them. For a moment it is looked at once more. */
export const areSaved = (words: Words | undefined): boolean => !words || words.more?.isThere === true || (!words.more && isSame(words.text, words.over ?? ''));

/** Words with what others have written since they were begun. */
export function withOthers(words: Words, stored: string, choose?: Choose): Merged & { over: string } {
  const { text, over: begunOver = '' } = words;
  const sent = sentOf(words);
  // They were sent with what others had written.
  const sentAs = typeof words.more?.as === 'string' ? words.more.as : sent;
  // What was made with our last save in sight may well have changed that.
  const over = sent !== undefined && sentAs !== undefined && hasNews(begunOver, sentAs, stored) ? sent : begunOver;
  return isSame(text, stored) ? { text, clashes: [], over, ground: stored } : { ...mergeBlocks(over, text, stored, choose), over };
}

const turns = new Map<string, ReturnType<typeof oneByOne>>();
forgetOnSignOut('texts that are being saved', () => turns.clear());

/**
 * Saves what is written there by now, and keeps what others have written. `isLeft` are words of an earlier run of the app:
 * where both have changed the same block, the other text is the newer one.
 *
 * Two devices that save within the same second don't see each other, and the later one writes over the first. So each looks
 * once more: to be called again a moment after it has saved.
 */
export function saveWords(text: SavedText, isLeft = false): Promise<void> {
  const { at } = text.place;
  const inTurn = turns.get(at) ?? oneByOne();
  turns.set(at, inTurn);
  return inTurn(() => untilStored(text, isLeft));
}

async function untilStored({ place, look, save, setAside, isAside, bringAway }: SavedText, isLeft: boolean): Promise<void> {
  const now = () => begunWords.get().get(place.at);
  while (now()) {
    try {
      const stored = await whileHere(look());
      const words = now();
      if (!words) return;
      const end = () => {
        if (!areSaved(words)) bringAway?.(words);
        endWords(place.at);
      };
      if (stored === null) return end();

      // What was saved already has no version to go to: the others may have written over it unseen.
      const canYield = setAside !== undefined && !words.more?.isThere;
      const { text, clashes, over } = withOthers(words, stored, !canYield ? bothBlocks : isLeft ? theirBlocks : myBlocks);
      if (clashes.length > 0 && !canYield && isAside && (await whileHere(isAside(words.text)))) {
        if (now()?.text !== words.text) continue;
        return endWords(place.at);
      }
      // Two devices that each put the room between blocks right would never come to an end.
      if (isSame(text, stored) || (words.more?.isThere && saysSame(text, stored))) {
        // Blanks at the end stay for whoever writes on.
        if (words.text !== stored && isSame(words.text, stored)) writeWords(place, { over: stored, more: undefined });
        else endWords(place.at);
        return;
      }
      if (clashes.length > 0 && canYield) await whileHere(isLeft ? setAside(withOthers(words, stored).text, false) : setAside(stored, true));
      const begunOver = now()?.over === words.over ? over : now()?.over;
      writeWords(place, { over: begunOver, more: { sent: words.text, as: text } });
      if ((await whileHere(save(text))) === null) return end();
      if (now()?.text === words.text) writeWords(place, { text, more: { sent: text, isThere: true } });
      // What was typed meanwhile was made from words that are stored now.
      else if (now()?.over === begunOver) writeWords(place, { over: words.text, more: { sent: words.text, as: text, before: stored } });
      return;
    } catch (error) {
      if (!(error instanceof LostLine)) throw error;
    }
  }
}
