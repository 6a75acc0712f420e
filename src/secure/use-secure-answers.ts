import { useConvex, type ConvexReactClient } from 'convex/react';
import { useMemo } from 'react';

import { outcomeOf, type Outcome } from '@/foundation/backend/outcome';
import { randomBytes } from '@/platform/random-bytes';

import { loadSeal } from './load-seal';
import type { SecureAsk } from './secure-ask';
import { secureInputApi } from './secure-input-api';
import type { Sealed } from './seal';

interface SecureAnswers {
  /** Seals the text for the computer that asks and sends it. */
  answer(ask: SecureAsk, text: string): Promise<Outcome>;
  decline(ask: SecureAsk): Promise<Outcome>;
}

/** Neither ever rejects. */
export function useSecureAnswers(): SecureAnswers {
  const client = useConvex();
  return useMemo(() => createSecureAnswers(client), [client]);
}

const createSecureAnswers = (client: Pick<ConvexReactClient, 'mutation'>): SecureAnswers => ({
  async answer({ id, key }, text) {
    const sealed = await sealFor(key, id, text);
    if (!sealed) return { ok: false, message: "That couldn't be sent. Try again." };
    return outcomeOf(client.mutation(secureInputApi.answer, { id, sealed }));
  },
  decline: ({ id }) => outcomeOf(client.mutation(secureInputApi.decline, { id })),
});

/** Null when it fails. The reason may hold what was typed, so it goes no further. */
export async function sealFor(key: string, id: string, text: string): Promise<Sealed | null> {
  try {
    const { seal } = await loadSeal();
    return seal(key, id, text, randomBytes);
  } catch {
    return null;
  }
}
