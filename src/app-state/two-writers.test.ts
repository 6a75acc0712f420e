import { afterEach, beforeEach, expect, it, vi } from 'vitest';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));
vi.mock('@/platform/claims', () => ({ claim: async () => () => {}, claimNow: async () => () => {} }));

/** The same numbers for the same seed. */
function randomOf(seed: number) {
  let state = seed * 7919 + 17;
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    const mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    const more = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((more ^ (more >>> 14)) >>> 0) / 2 ** 32;
  };
  return { next, pick: <T>(all: readonly T[]): T => all[Math.floor(next() * all.length)]! };
}

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

let stored = '';
let random = randomOf(0);
let devices: Awaited<ReturnType<typeof openDevice>>[];

/** Has modules of its own, and a line that is slow, goes, and loses answers. */
async function openDevice(name: string) {
  vi.resetModules();
  const { noteDataOwner } = await import('@/foundation/forget-user');
  const { LostLine } = await import('@/foundation/backend/line');
  const { begunWords, endWords, wordsAt } = await import('./begun-words');
  const { followTyping, saveNow, savesAsTyped, shownWith, typeOver } = await import('./save-as-typed');
  let place = { at: '' };
  let live = '';
  let lag = 0;
  let offUntil = 0;
  const isOff = () => Date.now() < offUntil;
  const online = async () => {
    while (isOff()) await wait(100);
  };
  savesAsTyped('note', {
    failed: "Couldn't save the note",
    saved: (_, at) => ({
      place: at,
      look: async () => (await online(), await wait(lag), stored),
      async save(text) {
        if (isOff()) throw new LostLine(false);
        await wait(lag);
        if (isOff() && random.next() < 0.5) throw new LostLine(true);
        stored = text;
        devices.forEach((device) => void device.hear());
        if (isOff() || random.next() < 0.15) throw new LostLine(true);
      },
    }),
  });
  noteDataOwner(name);
  const stop = followTyping({} as never);
  const shown = () => shownWith(wordsAt(place.at), live);
  return {
    name,
    begin(at: string) {
      [place, live, lag, offUntil] = [{ at }, stored, 0, 0];
    },
    async hear() {
      await wait(lag);
      await online();
      live = stored;
    },
    type(change: (text: string) => string) {
      const from = shown();
      typeOver(place, change(from.text), from);
    },
    leave: () => saveNow(place.at),
    loseLine: (ms: number) => void (offUntil = Date.now() + ms),
    slowDown: (ms: number) => void (lag = ms),
    outcome: () => ({ text: shown().text, isOver: !begunWords.get().has(place.at) }),
    end: () => endWords(place.at),
    stop,
  };
}

beforeEach(async () => {
  vi.useFakeTimers();
  devices = [await openDevice('ana'), await openDevice('ben')];
});
afterEach(() => {
  devices.forEach(({ stop }) => stop());
  vi.useRealTimers();
});

/** The last ones are rare meetings. */
const SEEDS = [...Array(300).keys(), 3691, 4602, 11_419];

const BEGINNING = 'Water the beans.\n\nFeed the hens every morning.\n\nCall Ana.';

/** Writes a word somewhere: behind a paragraph, before one, or as one. */
function writeIn(text: string, word: string): string {
  const paragraphs = text.split('\n\n');
  const at = Math.floor(random.next() * paragraphs.length);
  const place = random.pick(['behind', 'before', 'alone']);
  if (place === 'alone') paragraphs.splice(at + 1, 0, `New ${word} line`);
  else paragraphs[at] = place === 'behind' ? `${paragraphs[at]} ${word}` : `${word} ${paragraphs[at]}`;
  return paragraphs.join('\n\n');
}

it('loses no word of two people who write in one text at once, whatever their lines do', async () => {
  for (const seed of SEEDS) {
    random = randomOf(seed);
    stored = BEGINNING;
    devices.forEach((device) => device.begin(`note ${seed}`));
    const words = ['beans', 'hens', 'Ana'];
    for (let turn = 0; turn < 5; turn += 1) {
      const device = random.pick(devices);
      const act = random.next();
      if (act < 0.65) {
        const word = `${device.name}${turn}`;
        words.push(word);
        device.type((text) => writeIn(text, word));
      } else if (act < 0.75) device.leave();
      else if (act < 0.9) device.loseLine(random.pick([300, 2000, 9000]));
      else device.slowDown(random.pick([30, 300, 900]));
      await vi.advanceTimersByTimeAsync(random.pick([10, 100, 500, 900, 1500, 4000]));
    }
    await vi.advanceTimersByTimeAsync(60_000);
    const there = stored.split(/\W+/);
    expect({ seed, lost: words.filter((word) => !there.includes(word)) }).toEqual({ seed, lost: [] });
    for (const device of devices) expect({ seed, ...device.outcome() }).toEqual({ seed, text: stored, isOver: true });
    devices.forEach((device) => device.end());
  }
});
