import { clamp } from '@/foundation/clamp';

/**
 * While a reply streams in, each new word fades in on its own, and the words of one delivery follow each other as if
 * they had arrived evenly since the delivery before. The clock of a prose view remembers, for every text in it, how
 * many characters were shown before and which runs of it are still fading.
 */

/** How long a run fades, by the pace of the reply. */
export const FADE_MS = { calm: 420, brisk: 300, flood: 200 } as const;
export type FadePace = keyof typeof FADE_MS;

/** Least time between two runs of one text; a word born sooner fades with the run before it. */
const RUN_MS = 30;
/** Most runs that fade in one text; older ones show fully. */
const MAX_RUNS = 16;
/** A fresh reply with at most this many words fades from its first word on. */
const FEW_WORDS = 12;
/** A text first seen with more characters than this shows whole. */
const WHOLE_FROM = 160;
/** The share of its life after which a run counts as landed; what is left of the curve cannot be seen. */
const LANDED = 0.955;
/** Texts drawn within this time of each other grew with the same delivery. */
const SAME_GROWTH_MS = 4;
/** The longest time over which the words of a delivery are spread, and the time after a longer pause. */
const SPREAD_CAP_MS = 72;
const SHORT_SPREAD_MS = 16;

/** A run of text that fades from a time on; it reaches to the start of the next one. */
interface Birth {
  at: number;
  born: number;
  life: number;
}

interface Entry {
  /** Characters already shown. */
  seen: number;
  births: Birth[];
}

export interface FadeClock {
  /** New words fade in. */
  revealing: boolean;
  /** The clock has been handed a text that grows or fades. */
  handed: boolean;
  /** Texts met for the first time count as shown. */
  adopting: boolean;
  pace: FadePace;
  entries: Map<string, Entry>;
  /** For each top-level block, the time until which it has fading words. */
  busy: Map<number, number>;
  newest: number;
  forgotFrom: number;
  grewAt: number;
  grewBefore: number;
}

export const createFadeClock = (): FadeClock => ({
  revealing: false,
  handed: false,
  adopting: false,
  pace: 'calm',
  entries: new Map(),
  busy: new Map(),
  newest: -1,
  forgotFrom: 0,
  grewAt: -Infinity,
  grewBefore: -Infinity,
});

/** The top-level block that a text belongs to: the number its key begins with. */
const topBlock = (key: string) => Number.parseInt(key, 10) || 0;

const landsAt = (birth: Birth) => birth.born + birth.life * LANDED;

/** The easing of a fade. */
const comeUp = (t: number) => (t <= 0 ? 0 : t >= 1 ? 1 : 1 - (1 - t) ** 1.7);

const fewWords = (text: string) => (text.match(/\S+/g)?.length ?? 0) <= FEW_WORDS;

export const isBusy = (clock: FadeClock, block: number, now: number) => (clock.busy.get(block) ?? 0) > now;

interface Drawing {
  text: string;
  /** The text grows or fades: the clock is handed to it, for good. */
  moves: boolean;
  /** New words fade in. */
  revealing: boolean;
  /** The text began after the view came on screen. */
  fresh: boolean;
  pace: FadePace;
}

/** Sets the clock for a drawing of its prose. What a text already held when it was handed over shows at once. */
export function beginDrawing(clock: FadeClock, { text, moves, revealing, fresh, pace }: Drawing) {
  clock.revealing = revealing;
  clock.pace = pace;
  if (clock.handed || !moves) return;
  clock.handed = true;
  clock.adopting = !(revealing && fresh && fewWords(text));
}

export function endDrawing(clock: FadeClock) {
  clock.adopting = false;
}

/** Tells which blocks need the clock: those from the given one on, and earlier ones whose words still fade. */
export function blocksThatFade(clock: FadeClock, from: number): (block: number) => boolean {
  if (!clock.handed) return () => false;
  const now = performance.now();
  forgetBefore(clock, from, now);
  return (block) => block >= from || isBusy(clock, block, now);
}

/** Lets go of what the clock keeps for the blocks before the given one, except those that still fade. */
export function forgetBefore(clock: FadeClock, block: number, now: number) {
  let stale = block !== clock.forgotFrom;
  for (const [index, until] of clock.busy) {
    if (until > now) continue;
    clock.busy.delete(index);
    if (index < block) stale = true;
  }
  if (!stale) return;

  clock.forgotFrom = block;
  for (const key of clock.entries.keys()) {
    const index = topBlock(key);
    if (index < block && !isBusy(clock, index, now)) clock.entries.delete(key);
  }
}

/** How long the words that arrived now are spread over: the time since the delivery before, unless that was long ago. */
function spreadFor(clock: FadeClock, now: number) {
  if (now - clock.grewAt > SAME_GROWTH_MS) {
    clock.grewBefore = clock.grewAt;
    clock.grewAt = now;
  }
  const gap = clock.grewAt - clock.grewBefore;
  return gap >= 0 && gap <= SPREAD_CAP_MS ? gap : SHORT_SPREAD_MS;
}

const isSpace = (character: string) => /\s/.test(character);

/** Half of a character pair, a joiner, a variation or an accent: cut from the character before, it would draw wrongly. */
const continuesCharacter = (character: string) => /[\uDC00-\uDFFF\u200D\uFE0F\u0300-\u036F]/.test(character);

interface FadePart {
  text: string;
  offset: number;
  opacity: number;
}

/**
 * One drawing of one text. The drawer notes every run of the text in order, finishes with the length, and then splits
 * the runs into parts of their own opacity.
 */
export class FadeFrame {
  /** Some run has not landed: the text has to be drawn again soon. */
  moving = false;

  private readonly entry: Entry;
  private readonly first: boolean;
  private readonly from: number;
  private readonly reach: number;
  private readonly starts: number[] = [];
  private before = ' ';

  constructor(
    private readonly clock: FadeClock,
    private readonly key: string,
    private readonly now: number,
  ) {
    const block = topBlock(key);
    const known = clock.entries.get(key);
    this.first = !known;
    this.entry = known ?? { seen: clock.adopting || block < clock.newest ? Infinity : 0, births: [] };
    if (!known) clock.entries.set(key, this.entry);
    clock.newest = Math.max(clock.newest, block);

    const { births } = this.entry;
    while (births[0] && now >= landsAt(births[0])) births.shift();
    this.from = this.entry.seen;
    this.reach = Math.min(clock.revealing ? this.from : Infinity, births[0]?.at ?? Infinity);
  }

  /** Takes note of a run and tells whether it reaches text that fades. */
  note(text: string, offset: number): boolean {
    if (text === '') return false;
    const end = offset + text.length;
    if (this.clock.revealing && end > this.from) this.findWords(text, offset);
    this.before = text.charAt(text.length - 1);
    return end > this.reach;
  }

  private findWords(text: string, offset: number) {
    const first = Math.max(this.from - offset, 0);
    let before = first > 0 ? text.charAt(first - 1) : this.before;
    for (let index = first; index < text.length; index += 1) {
      const character = text.charAt(index);
      // The rest of a word that the last delivery cut fades too, on its own when nothing is left to join.
      const restOfWord =
        offset + index === this.from && this.entry.births.length === 0 && !continuesCharacter(character);
      if (!isSpace(character) && (isSpace(before) || restOfWord)) this.starts.push(offset + index);
      before = character;
    }
  }

  /** Ends the walk: the new words get their births. */
  finish(length: number) {
    const { entry, clock, now } = this;
    if (this.starts.length > 0 && !(this.first && length > WHOLE_FROM)) this.bear(length);

    if (entry.seen === Infinity || entry.seen < length) entry.seen = length;
    else if (length < entry.seen) {
      entry.seen = length;
      entry.births = entry.births.filter((birth) => birth.at < length);
    }

    const last = Math.max(-Infinity, ...entry.births.map(landsAt));
    this.moving = last > now;
    if (!this.moving) return;
    const block = topBlock(this.key);
    clock.busy.set(block, Math.max(last, clock.busy.get(block) ?? 0));
  }

  private bear(length: number) {
    const { clock, now, from } = this;
    const { births } = this.entry;
    const spread = spreadFor(clock, now);
    const grown = length - from;
    for (const at of this.starts) {
      const last = births.at(-1);
      if (last && last.at >= at) continue;
      const share = grown > 0 ? clamp((at - from) / grown) : 1;
      const born = now - spread * (1 - share);
      if (last && born - last.born < RUN_MS) continue;
      births.push({ at, born, life: FADE_MS[clock.pace] });
    }
    births.splice(0, births.length - MAX_RUNS);
  }

  /** The text of a run, cut where its opacity changes. */
  parts(text: string, offset: number): FadePart[] {
    const { births } = this.entry;
    if (births.length === 0) return [{ text, offset, opacity: 1 }];

    const end = offset + text.length;
    const parts: FadePart[] = [];
    let cursor = offset;
    const take = (until: number, opacity: number) => {
      const to = Math.min(until, end);
      if (to <= cursor) return;
      parts.push({ text: text.slice(cursor - offset, to - offset), offset: cursor, opacity });
      cursor = to;
    };
    births.forEach((birth, index) => {
      take(birth.at, 1);
      take(births[index + 1]?.at ?? end, this.opacity(birth));
    });
    return parts;
  }

  opacity(birth: Birth) {
    if (this.now >= landsAt(birth)) return 1;
    return Math.round(comeUp((this.now - birth.born) / birth.life) * 100) / 100;
  }
}
