import { MODELS } from '../chat/models';

const HOUR = 3_600_000;
const COUNT = 260;
const DAYS = 40;

/** What one past request cost, in millionths of a dollar. */
export type Past = {
  id: string;
  createdAt: number;
  model: string;
  cost: number;
  /** The part of it that was paid from extra usage. */
  extra: number;
  tokens: { prompt: number; input: number; output: number } | null;
  /** Of a run of the person's cloud computer. */
  seconds: number | null;
};

const KEYS = [...MODELS.slice(0, 5).map(({ slug }) => slug), 'Auto', 'Image'];

/** The same numbers at every start. */
function dice(seed: number) {
  let state = seed;
  return (below: number) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % below;
  };
}

/** Forty days of use until `end`, the newest request first. */
export function pastRequests(end: number): Past[] {
  const roll = dice(7);
  return Array.from({ length: COUNT }, (_, place) => {
    const isRun = place % 23 === 11;
    const isPicture = !isRun && place % 17 === 5;
    const cost = 4000 + roll(60_000);
    const input = 300 + roll(9000);
    return {
      id: `past-${place}`,
      createdAt: end - HOUR - Math.round((place * DAYS * 24 * HOUR) / COUNT) - roll(HOUR),
      model: isRun ? 'Computer' : isPicture ? 'Image' : (KEYS[roll(KEYS.length)] ?? 'Auto'),
      cost,
      extra: place % 9 === 4 ? (place % 2 === 0 ? cost : Math.floor(cost / 2)) : 0,
      tokens: isRun || isPicture ? null : { prompt: Math.round(input * 0.8), input, output: 50 + roll(2400) },
      seconds: isRun ? 20 + roll(7000) : null,
    };
  });
}
