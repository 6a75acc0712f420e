import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';

import { api } from '../src/foundation/backend/api';
import type { PlainOnly } from '../src/foundation/backend/reference';

/** How a message is answered when the person has chosen nothing. */
export const OPTIONS = { routed: true, model: 'Auto', search: true, thinking: false };

/** A function as another device calls it, past the gate that refuses locked threads here. */
export const pastGate = <F extends FunctionReference<'mutation'>>(reference: PlainOnly<F>) => reference as unknown as F;

/** Has the backend take a message, past all that the app does about one: in a new thread, unless `more` names one. */
export const say = (client: ConvexReactClient, content: string, more: Record<string, unknown> = {}) =>
  client.mutation(pastGate(api.messages.sendUserMessage), { content, options: OPTIONS, ...more });
