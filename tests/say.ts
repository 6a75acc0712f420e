import type { ConvexReactClient } from 'convex/react';

import { api } from '../src/foundation/backend/api';

/** How a message is answered when the person has chosen nothing. */
export const OPTIONS = { routed: true, model: 'Auto', search: true, thinking: false };

/** Has the backend take a message, past all that the app does about one: in a new thread, unless `more` names one. */
export const say = (client: ConvexReactClient, content: string, more: Record<string, unknown> = {}) =>
  client.mutation(api.messages.sendUserMessage, { content, options: OPTIONS, ...more });
