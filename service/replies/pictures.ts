import { paintPicture } from '../chat/painter';
import type { Reply } from '../chat/reply';

const QUERY = 'hills at dusk';

const FOUND: [title: string, page: string, width: number, height: number][] = [
  ['Hills above the lake', 'https://www.example.com/lake', 480, 320],
  ['The old road in the last light, seen from the tower that nobody has climbed for years', 'https://example.org/road', 320, 480],
  ['Fog', 'https://example.net/fog', 400, 400],
  ['example.com', 'https://example.com/', 640, 200],
  ['After the rain', 'https://example.org/rain', 360, 300],
  ['غروب خلف التلال', 'https://example.net/sunset', 450, 300],
  ['A quiet valley', 'https://www.example.com/valley', 300, 400],
  ['Seven ridges', 'https://example.org/ridges', 480, 270],
  ['The last one', 'https://example.net/last', 480, 320],
];
/** Its file is gone. */
const BROKEN = 2;

export const pictures: Reply = {
  about: 'Nine found pictures, one of which cannot be loaded',
  title: 'Hills at dusk',
  parts: [
    'Let me look for some.\n\n',
    {
      step: { kind: 'imageSearch', query: QUERY },
      takes: 2500,
      done: (ctx) => ({
        results: FOUND.map(([title, sourceUrl, width, height], index) => {
          const { url } = paintPicture(ctx, title, { width, height });
          return { url: index === BROKEN ? `${url}-gone` : url, title, sourceUrl, width, height };
        }),
      }),
    },
    'The road is my favourite: one can almost hear the crickets.',
  ],
};
