import { begunWords, endWords, wordsAt, type Place, type Words } from '@/app-state/begun-words';
import { shownWith, typeOver, type Shown } from '@/app-state/save-as-typed';
import { areSaved } from '@/app-state/self-saving';
import { createStore } from '@/foundation/store';

/** The page takes the latest that has come, and none is on its way for longer than so many take to come. */
const MOST_TOLD = 5;

/**
 * The text of a document while it is edited. The page hears of what others write as it comes, but leaves aside what meets a
 * letter that was typed meanwhile. So it says what it has taken: its next words are made from that.
 */
export function createPageText(place: Place, live: string) {
  let stored = live;
  /** Each letter asks several times, and a book takes long to be merged. */
  let known: { words?: Words; stored: string; shown: Shown } | undefined;
  const now = () => {
    const words = wordsAt(place.at);
    if (!known || known.words !== words || known.stored !== stored) known = { words, stored, shown: shownWith(words, stored) };
    return known.shown;
  };
  /** What the page has said last, and what it has been told since. */
  let told: Shown[] = [now()];
  const content = createStore(told[0]!.text);

  const look = () => {
    const shown = now();
    const isNews = shown.text !== told.at(-1)!.text;
    const [own, ...news] = told;
    // What is told already may be over another text by now.
    told = isNews ? [own!, ...news.slice(1 - MOST_TOLD), shown] : [...told.slice(0, -1), shown];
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
    type(text: string, taken?: string) {
      const from = told.findLast((each) => each.text === taken) ?? told[0]!;
      told = [{ text, over: text }];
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
