/*
 * Describes a search for an app to suggest, shown as a step until it has something to offer.
 */
import IconLayoutGridAdd from '@tabler/icons-react-native/IconLayoutGridAdd';

import { text } from '@/foundation/readers';

import { toSuggestedApps } from '../readers/step-items';
import { stepKind, type Raw } from './step-kind';

export const integrationSuggestion = stepKind({
  read: (raw: Raw) => ({ query: text(raw.query), items: toSuggestedApps(raw.items) }),
  glyph: { sf: 'square.grid.2x2.fill', fallback: IconLayoutGridAdd },
  doing: 'Looking for an app',
  // Only the first app is named, however many were found.
  done: ({ items }) => (items?.[0] ? `Suggested ${items[0].name}` : 'Looked for an app'),
  all: () => 'Looked for an app',
  // A finished search with at least one app becomes a card.
  isStep: ({ pending, items }) => pending === true || !items?.length,
  isAnswer: true,
});
