/*
 * Scripts a reply in three parts: a sentence, a step that takes 1200 and yields three suggested
 * apps, and a closing sentence that refers back to them.
 */
import type { Reply } from '../chat/reply';

export const apps: Reply = {
  about: 'A reply that suggests apps',
  title: 'Apps for mail and builds',
  thought: 'Two apps in the store would do this.',
  parts: [
    'I can’t see your mail or your builds yet.\n\n',
    {
      step: { kind: 'integrationSuggestion', query: 'mail and builds' },
      takes: 1200,
      done: {
        items: [
          { integrationId: 'beacon', name: 'Beacon Mail' },
          { integrationId: 'anvil', name: 'Anvil CI' },
          { integrationId: 'gone', name: 'Departed' },
        ],
      },
    },
    'With one of these I could read your mail or watch your builds.',
  ],
};
