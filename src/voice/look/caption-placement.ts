import { lerp } from '@/foundation/lerp';

import type { CaptionView, TimedWord } from './caption-track';

export interface PlacedWord {
  id: number;
  text: string;
  /** From the strip's start. */
  left: number;
  width: number;
  sentence: number;
  /** Of the sentence before, which fades. */
  leaving: boolean;
}

interface PlacedCaption {
  words: readonly PlacedWord[];
  first: number;
  /** Of each id from the first one on, placed or not. */
  centres: readonly number[];
}

/** Lays the words of a caption out along one line, which only grows to the right. */
export class CaptionPlacement {
  private placed = new Map<number, PlacedWord>();
  private pen = 0;
  private sentence = NaN;
  private seen = '';

  constructor(
    private readonly measure: (text: string) => number,
    private readonly space: number,
  ) {}

  restart(): void {
    this.placed.clear();
    this.pen = 0;
    this.sentence = NaN;
    this.seen = '';
  }

  /** Null when nothing has changed. */
  update({ words, sentence }: CaptionView): PlacedCaption | null {
    const [first, last] = [words[0], words.at(-1)];
    if (!first || !last) return null;
    const key = [sentence, first.id, last.id, last.text].join(':');
    if (key === this.seen) return null;
    this.seen = key;

    this.drop(first.id, sentence);
    if (this.placed.size === 0) this.pen = 0;
    for (const word of words) this.place(word);
    const shown = [...this.placed.values()].sort((a, b) => a.id - b.id);
    return { words: shown, first: shown[0]!.id, centres: centresOf(shown) };
  }

  /** The sentence before begins to leave, and what has left or scrolled away goes. */
  private drop(firstId: number, sentence: number): void {
    const isNew = sentence !== this.sentence;
    for (const [id, word] of this.placed) {
      if (isNew && word.sentence === this.sentence) this.placed.set(id, { ...word, leaving: true });
      else if (isNew || (!word.leaving && id < firstId)) this.placed.delete(id);
    }
    this.sentence = sentence;
  }

  private place({ id, text, tight }: TimedWord): void {
    const before = this.placed.get(id);
    if (before?.text === text) return;
    const left = before?.left ?? (tight && this.placed.size > 0 ? this.pen - this.space : this.pen);
    const width = this.measure(text);
    this.placed.set(id, { id, text, left, width, sentence: this.sentence, leaving: false });
    this.pen = left + width + this.space;
  }
}

function centresOf(words: readonly PlacedWord[]): number[] {
  const centres: number[] = [];
  words.forEach((word, at) => {
    const centre = word.left + word.width / 2;
    const before = words[at - 1];
    const from = centres.at(-1) ?? centre;
    const steps = before ? word.id - before.id : 1;
    for (let step = 1; step <= steps; step += 1) centres.push(lerp(from, centre, step / steps));
  });
  return centres;
}
