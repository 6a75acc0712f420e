import { paintPicture } from '../chat/painter';
import type { Reply } from '../chat/reply';

const PROMPT = 'Hills at dusk, one above the other, with a low sun';

export const picture: Reply = {
  about: 'A reply that paints a picture',
  title: 'Hills at dusk',
  parts: [
    'I’ll paint you some hills.\n\n',
    {
      step: { kind: 'image', prompt: PROMPT },
      takes: 4000,
      done: (ctx) => {
        const { url, width, height } = paintPicture(ctx, PROMPT);
        return { ok: true, images: [url], sizes: [{ url, width, height }] };
      },
    },
    'The light comes from the left, and each ridge is a little darker than the one behind it.',
  ],
};
