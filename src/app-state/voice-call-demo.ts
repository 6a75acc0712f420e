import { placeholderPictures } from '@/foundation/build-settings';

import { setCallPictures, type CallPicture, type PaintedPicture } from './voice-call-pictures';

/** Ways of showing pictures in a demo call. */
export const DEMO_PICTURES = ['play', 'painting', 'one', 'three'] as const;

type DemoPictures = (typeof DEMO_PICTURES)[number];

const picture = (key: string, path: string, width: number, height: number, prompt: string): PaintedPicture => ({
  key,
  state: 'ready',
  messageId: 'demo',
  url: placeholderPictures + path,
  width,
  height,
  prompt,
});

const READY = [
  picture('demo-river', '/id/1015/1200/900', 1200, 900, 'A river winding through a mountain valley'),
  picture('demo-river-tall', '/id/1015/900/1200', 900, 1200, 'The same valley as a tall picture'),
  picture('demo-river-grey', '/id/1015/1200/900?grayscale', 1200, 900, 'The same valley in black and white'),
];

const PAINTING = READY.map(({ key, messageId, prompt }): CallPicture => ({
  key,
  state: 'painting',
  messageId,
  prompt,
}));

/** When each picture begins to be painted and is ready, in turn. */
const STEPS_MS = [6000, 12_000, 18_000, 23_000, 28_000, 33_000];

/** `later` drops its steps when the call ends. The gallery plays them; there is no demo call yet. */
export function playDemoPictures(mode: DemoPictures, later: (delay: number, step: () => void) => void): void {
  if (mode === 'painting') setCallPictures(PAINTING.slice(0, 1));
  else if (mode === 'one') setCallPictures(READY.slice(0, 1));
  else if (mode === 'three') setCallPictures(READY);
  else STEPS_MS.forEach((delay, step) => later(delay, () => setCallPictures(picturesAt(step))));
}

function picturesAt(step: number): CallPicture[] {
  const ready = Math.floor((step + 1) / 2);
  return [...READY.slice(0, ready), ...(step % 2 === 0 ? PAINTING.slice(ready, ready + 1) : [])];
}
