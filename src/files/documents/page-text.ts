import { begunWords, endWords, wordsAt, type Place, type Words } from '@/app-state/begun-words';
import { shownWith, typeOver, type Shown } from '@/app-state/save-as-typed';
import { areSaved } from '@/app-state/self-saving';
import { createStore } from '@/foundation/store';

/** No letter is under way for longer than so many texts take to come. */
const MOST_TOLD = 5;

/** How many letters of a text aren't in another one that was made from it, or the other way round. */
function distance(one: string, other: string): number {
  const most = Math.min(one.length, other.length);
  let start = 0;
  while (start < most && one[start] === other[start]) start += 1;
  let end = 0;
  while (end < most - start && one.at(-1 - end) === other.at(-1 - end)) end += 1;
  return Math.max(one.length, other.length) - start - end;
}

/**
 * The text of a document while it is edited. The page hears of what others write as it comes, but leaves aside what meets a
 * letter that was typed meanwhile. So its next words may be made from either text: a person changes little at a time.
 */
export function createPageText(place: Place, live: string) {
  let stored = live;
  /** Each letter asks several times, and a book takes long to be merged. */
  let known: { words?: Words; shown: Shown } | undefined;
  const now = () => {
    const words = wordsAt(place.at);
    if (!known || known.words !== words || known.shown.stored !== stored) known = { words, shown: shownWith(words, stored) };
    return known.shown;
  };
  /** What the page may stand on by now, the latest last. */
  let told: Shown[] = [now()];
  const content = createStore(told[0]!.text);

  const look = () => {
    const shown = now();
    const isNews = shown.text !== told.at(-1)!.text;
    if (isNews) told = [...told, shown].slice(-MOST_TOLD);
    if (isNews || areSaved(wordsAt(place.at))) content.set(shown.text);
  };
  return {
    /** For the page to show. It knows what it has said itself. */
    content,
    getLatest: () => now().text,
    /** The stored text has come, which may have been changed elsewhere. */
    follow(next: string) {
      stored = next;
      look();
    },
    type(text: string) {
      const from = told.reduceRight((nearest, each) => (distance(each.text, text) < distance(nearest.text, text) ? each : nearest));
      told = [{ text, stored: text }];
      typeOver(place, text, from);
    },
    /** Gives what ends it. */
    start() {
      const stop = begunWords.subscribe(look);
      return () => {
        stop();
        const words = wordsAt(place.at);
        // White space that was added and not saved.
        if (words && !words.more && areSaved(words)) endWords(place.at);
      };
    },
  };
}
