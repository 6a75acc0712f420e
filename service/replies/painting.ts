import { paintPicture } from '../chat/painter';
import type { Reply } from '../chat/reply';

const PROMPT = 'A wide valley and a tall cliff in the last light';

export const painting: Reply = {
  about: 'A reply that paints two pictures at once, one wide and one tall',
  title: 'A valley and a cliff',
  parts: [
    'I’ll paint you both.\n\n',
    {
      step: { kind: 'image', prompt: PROMPT },
      takes: 6000,
      done: (ctx) => {
        const wide = paintPicture(ctx, PROMPT, { width: 640, height: 360 });
        const tall = paintPicture(ctx, `${PROMPT}, upright`, { width: 384, height: 576 });
        return { ok: true, images: [wide.url, tall.url], sizes: [wide, tall].map(({ url, width, height }) => ({ url, width, height })) };
      },
    },
    'The valley is wide and the cliff is tall.',
  ],
};
