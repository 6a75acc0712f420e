import type { Reply } from '../chat/reply';

export const error: Reply = {
  about: 'A reply that fails halfway and can be tried again',
  title: 'A reply that fails',
  parts: [
    'This reply begins as any other does. After this sentence it fails, ',
    { ends: 'error', words: 'The local service broke this reply off on purpose.' },
    'and because you have tried again, it now goes on to its end.',
  ],
};
