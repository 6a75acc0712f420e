import { clamp } from '@/foundation/clamp';

import { beginsWord, tokenize, type Token } from './tokenize';

/** How far the captions run behind the sound, as far as that can be told. All times are in milliseconds. */
export const HOLD_MS = 260;
/** A pause this long ends a phrase. */
export const PHRASE_GAP_MS = 1200;
/** How long a caption stays after its last word. */
export const LINGER_MS = 2400;

const KEPT_BEHIND = 24;
const PHRASE_BEHIND = 9;
const MOST_SAMPLES = 32;
const LAG_QUANTILE = 0.2;
const FAR_OFF_MS = 400;

const SENTENCE_END = /[.!?…。！？]["'”’)\]」』）]*$/;

/** A piece of what is said, and the stretch of the reply's sound in which it is spoken. */
interface TranscriptPiece {
  delta: string;
  start_ms: number;
  end_ms: number;
}

export interface TimedWord {
  id: number;
  text: string;
  startMs: number;
  endMs: number;
  /** No blank stands before it. */
  tight: boolean;
}

export interface CaptionView {
  /** The phrase around the word that is being spoken. */
  words: readonly TimedWord[];
  /** The place of that word in the phrase, and how far speech has moved on to the next one. */
  focus: number;
  /** The first word of the sentence. */
  sentence: number;
  present: boolean;
}

const SILENCE: CaptionView = { words: [], sentence: 0, focus: -1, present: false };

const isOnePhrase = (word: TimedWord, next: TimedWord) =>
  !SENTENCE_END.test(word.text) && next.startMs - word.endMs < PHRASE_GAP_MS;

/** Turns the pieces of a transcript into timed words and knows which of them is being heard. */
export class CaptionTrack {
  private words: TimedWord[] = [];
  private samples: number[] = [];
  private targetLag = 0;
  private lag = 0;
  private playhead = -Infinity;
  private lastNow = NaN;
  private endedInSpace = false;
  private nextId = 1;

  push({ delta, start_ms: start, end_ms: end }: TranscriptPiece, arrivedAt: number): void {
    // Also false for a time that is missing.
    if (!(end >= start)) return;
    this.samples = [...this.samples, arrivedAt - end].slice(-MOST_SAMPLES);
    const sorted = [...this.samples].sort((a, b) => a - b);
    this.targetLag = sorted[Math.floor((sorted.length - 1) * LAG_QUANTILE)]!;

    const tokens = this.parted(tokenize(delta, this.endedInSpace || /^\s/.test(delta)));
    if (delta) this.endedInSpace = /\s$/.test(delta);
    this.addWords(tokens, start, end);
    this.trim();
  }

  view(now: number): CaptionView {
    const playhead = this.advance(now);
    const { words } = this;
    const at = this.spokenAt(playhead);
    const word = words[at];
    if (!word) return SILENCE;

    let sentence = at;
    while (sentence > 0 && isOnePhrase(words[sentence - 1]!, words[sentence]!)) sentence -= 1;
    const first = Math.max(sentence, at - PHRASE_BEHIND);
    let last = at;
    while (last + 1 < words.length && isOnePhrase(words[last]!, words[last + 1]!)) last += 1;

    const next = last > at ? words[at + 1] : undefined;
    const progress = next ? clamp((playhead - word.startMs) / (next.startMs - word.startMs)) : 0;
    return {
      words: words.slice(first, last + 1),
      focus: at - first + progress,
      sentence: words[sentence]!.id,
      present: playhead - word.endMs < LINGER_MS,
    };
  }

  /** The ids go on, so that nobody takes a new word for an old one. */
  clear(): void {
    this.words = [];
    this.samples = [];
    this.targetLag = 0;
    this.lag = 0;
    this.playhead = -Infinity;
    this.lastNow = NaN;
    this.endedInSpace = false;
  }

  /** In scripts without blanks a piece may begin with a new word that looks like the rest of the last one. */
  private parted([first, ...others]: Token[]): Token[] {
    if (!first) return [];
    const last = this.words.at(-1);
    const isNew = first.joins && last !== undefined && beginsWord(last.text, first.text);
    return [isNew ? { ...first, joins: false, tight: true } : first, ...others];
  }

  private addWords(tokens: readonly Token[], start: number, end: number): void {
    const fresh = tokens.filter(({ joins }) => !joins);
    const letters = fresh.reduce((sum, { text }) => sum + text.length, 0) || 1;
    const span = Math.max(1, end - start);
    let cursor = start;
    for (const { text, joins, tight } of tokens) {
      const last = this.words.at(-1);
      if (joins && last) {
        const endMs = Math.max(last.endMs, fresh.length > 0 ? cursor : end);
        this.words[this.words.length - 1] = { ...last, text: last.text + text, endMs };
      } else {
        const startMs = cursor;
        cursor += (text.length / letters) * span;
        this.words.push({ id: this.nextId, text, startMs, endMs: cursor, tight });
        this.nextId += 1;
      }
    }
  }

  private trim(): void {
    const behind = this.spokenAt(this.playhead) - KEPT_BEHIND;
    if (behind > 0) this.words.splice(0, behind);
  }

  private spokenAt = (playhead: number) => this.words.findLastIndex(({ startMs }) => startMs <= playhead);

  /** Follows the lag slowly, so that one late piece doesn't make the captions stumble. They never run backwards. */
  private advance(now: number): number {
    if (this.samples.length === 0) return -Infinity;
    if (Number.isFinite(this.playhead) && !Number.isNaN(this.lastNow)) {
      const difference = this.targetLag - this.lag;
      const most = (Math.abs(difference) > FAR_OFF_MS ? 0.5 : 0.15) * Math.max(0, now - this.lastNow);
      this.lag += clamp(difference, -most, most);
      this.playhead = Math.max(this.playhead, now - this.lag - HOLD_MS);
    } else {
      this.lag = this.targetLag;
      this.playhead = now - this.lag - HOLD_MS;
    }
    this.lastNow = now;
    return this.playhead;
  }
}
