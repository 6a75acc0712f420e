import { afterLoss } from '@/foundation/backend/line';
import { counted } from '@/foundation/counted';
import { bothBlocks, hasNews, mergeBlocks, myBlocks, saysSame, theirBlocks, type Choose, type Merged } from '@/foundation/merge-blocks';

import { begunWords, endWords, handOn, writeWords, type Place, type Words } from './begun-words';

/** A text that is saved as it is typed. Whatever tells that it belongs to nothing any more gives null. */
export interface SavedText {
  place: Place;
  /** What is stored by now. The answer must have come over the line just now. */
  look: () => Promise<string | null>;
  save: (text: string) => Promise<unknown>;
  /** Keeps a text elsewhere, such as in a version, that isn't to be the newest. Without it, or where it gives false, both stand in one text. */
  setAside?: (text: string, isStored: boolean) => Promise<unknown>;
  /** Whether another device has done so with a text of this one. */
  isAside?: (text: string) => Promise<boolean>;
  /** Why what was written has no place any more. */
  gone?: string;
}

/** The last save of some words, which stands in their `more`. Words that were never sent have none. */
export interface LastSave {
  /** What the person had written by then. */
  sent: string;
  /** The same with what others had written: the text that was handed to the backend, whether it has arrived or not. */
  as: string;
  /** What was stored until then. A screen may still show it after the save. */
  before?: string;
  /** It has arrived, and nothing was typed since. It is looked at once more, and then the words end. */
  isThere?: true;
}

export const lastSaveOf = ({ more }: Words) => (typeof more?.as === 'string' ? (more as unknown as LastSave) : undefined);

/** White space at the end of a text makes no difference. */
const isSame = (one: string, other: string) => one.trimEnd() === other.trimEnd();

/** Whether the backend has all of them. */
export function areSaved(words: Words | undefined): boolean {
  const save = words && lastSaveOf(words);
  return !words || (save ? save.isThere === true : isSame(words.text, words.over ?? ''));
}

/** With what another device has written a text may be longer than its field lets one type. Whoever shortens it must know by how much. */
export function refuseTooLong(text: string, most: number): void {
  const over = text.length - most;
  if (over > 0) throw new Error(`With what another device has written this is ${counted(over, 'character')} too long. Shorten it to save it.`);
}

/** Words with what others have written since they were begun. */
export function withOthers(words: Words, stored: string, choose?: Choose): Merged & { over: string } {
  const { text, over: begunOver = '' } = words;
  const save = lastSaveOf(words);
  // Our last save may be stored without the white space behind it.
  const theirs = save && isSame(save.as, stored) ? save.as : stored;
  // What was made with our last save in sight may well have changed that. It hasn't arrived as long as nothing is new there.
  const isSaveThere = save && theirs !== begunOver && hasNews(begunOver, save.as, theirs);
  const over = isSaveThere ? save.sent : begunOver;
  return isSame(text, theirs) ? { text, clashes: [], over, ground: theirs } : { ...mergeBlocks(over, text, theirs, choose), over };
}

/**
 * Saves what is written there by now, and keeps what others have written. `isLeft`: whether the words are still those of an
 * earlier run of the app. Where both have changed the same block, the other text is then the newer one. One call at a time
 * for each place.
 *
 * Two devices that save within the same second don't see each other, and the later one writes over the first. So each looks
 * once more: to be called again a moment after it has saved.
 */
export async function saveWords(saved: SavedText, isLeft = () => false): Promise<void> {
  while (begunWords.get().has(saved.place.at)) {
    try {
      return await saveOnce(saved, isLeft);
    } catch (error) {
      await afterLoss(error);
    }
  }
}

async function saveOnce(saved: SavedText, isLeft: () => boolean): Promise<void> {
  const { place, look, setAside, isAside } = saved;
  const stored = await look();
  const words = begunWords.get().get(place.at);
  if (!words) return;
  if (stored === null) return bringAll(saved);

  const isThere = lastSaveOf(words)?.isThere === true;
  // What was saved already has no version to go to: the others may have written over it unseen.
  const canYield = setAside !== undefined && !isThere;
  const yields = canYield && isLeft();
  const { text, clashes, over } = withOthers(words, stored, !canYield ? bothBlocks : yields ? theirBlocks : myBlocks);
  if (clashes.length > 0 && isThere && isAside && (await isAside(words.text))) {
    const isWrittenOn = begunWords.get().get(place.at)?.text !== words.text;
    return isWrittenOn ? saveOnce(saved, isLeft) : endWords(place.at);
  }
  // Two devices that each put the room between blocks right would never come to an end.
  if (isSame(text, stored) || (isThere && saysSame(text, stored))) {
    // Blanks at the end stay for whoever writes on.
    if (words.text !== stored && isSame(words.text, stored)) writeWords(place, { over: stored, more: undefined });
    // Only the answer was lost, and the others may not have seen it yet.
    else if (words.text === stored && lastSaveOf(words)?.as === stored && !isThere) writeWords(place, { more: { sent: stored, as: stored, isThere: true } });
    else endWords(place.at);
    return;
  }
  const hasPlace = clashes.length === 0 || !canYield || (await (yields ? setAside(withOthers(words, stored).text, false) : setAside(stored, true)));
  await handOver(saved, words, hasPlace === false ? withOthers(words, stored, bothBlocks) : { text, over }, stored);
}

/** Saves words `as` they stand with those of others. */
async function handOver(saved: SavedText, { text: sent, over }: Words, as: { text: string; over: string }, before: string): Promise<void> {
  const { place } = saved;
  const now = () => begunWords.get().get(place.at);
  const words = now();
  if (!words) return;
  // Whoever has written on from a newer text has said over which.
  const begunOver = words.over === over ? as.over : words.over;
  writeWords(place, { over: begunOver, more: { sent, as: as.text } });
  if ((await saved.save(as.text)) === null) return bringAll(saved);

  const last = now();
  if (last?.text === sent) writeWords(place, { text: as.text, more: { sent: as.text, as: as.text, isThere: true } });
  // What was typed meanwhile was made from words that are stored now.
  else if (last && last.over === begunOver) writeWords(place, { over: sent, more: { sent, as: as.text, before } });
}

/** There is no such text any more. */
function bringAll({ place, gone = 'This is gone' }: SavedText): void {
  const words = begunWords.get().get(place.at);
  if (words && !areSaved(words)) handOn([words], gone);
  endWords(place.at);
}
