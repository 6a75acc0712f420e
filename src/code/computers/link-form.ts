import type { ConvexReactClient } from 'convex/react';

import { createStore } from '@/foundation/store';

import { approveLink, denyLink, findLink, type FoundLink } from './device-actions';
import { isCompleteLinkCode } from './link-code';

export type LinkState =
  | { step: 'typing'; error?: string }
  | { step: 'checking' }
  | { step: 'found'; link: FoundLink; error?: string }
  | { step: 'approving'; link: FoundLink }
  /** Approved. `before`: the computers that were linked by then. */
  | { step: 'linking'; name: string; before: ReadonlySet<string> };

const TYPING: LinkState = { step: 'typing' };

/** Links a computer by the code that it shows. `onCleared` is told when the typed code is used up. */
export function createLinkForm(client: Pick<ConvexReactClient, 'mutation'>, onCleared: () => void) {
  const state = createStore<LinkState>(TYPING);
  let code = '';
  /** Answers to anything but the latest question come too late. */
  let latest = 0;

  async function ask<Answer>(question: Promise<Answer>, take: (answer: Answer) => void) {
    const mine = ++latest;
    const answer = await question;
    if (mine === latest) take(answer);
  }
  const clear = () => {
    code = '';
    onCleared();
  };

  return {
    state,
    /** Takes a clean code. */
    type(next: string): void {
      if (next === code) return;
      code = next;
      latest++;
      if (!isCompleteLinkCode(next)) return state.set(TYPING);
      state.set({ step: 'checking' });
      void ask(findLink(client, next), (answer) =>
        state.set(answer.ok ? { step: 'found', link: answer.link } : { step: 'typing', error: answer.message }),
      );
    },
    approve(linked: readonly { id: string }[]): void {
      const now = state.get();
      if (now.step !== 'found') return;
      const { link } = now;
      const before = new Set(linked.map(({ id }) => id));
      state.set({ step: 'approving', link });
      void ask(approveLink(client, link), (answer) => {
        if (!answer.ok) return state.set({ step: 'found', link, error: answer.message });
        clear();
        state.set({ step: 'linking', name: answer.name, before });
      });
    },
    cancel(): void {
      const now = state.get();
      if (now.step !== 'found') return;
      latest++;
      denyLink(client, now.link);
      clear();
      state.set(TYPING);
    },
    /** The approved computer is there, or takes too long. */
    finish(): void {
      if (state.get().step === 'linking') state.set(TYPING);
    },
    /** The form is gone. */
    leave: () => void latest++,
  };
}
