import { succeed } from '@/foundation/haptics';
import { createStore, type Store } from '@/foundation/store';

import type { StepFailure, StepResult } from './step';

type ResendState = 'idle' | 'sending' | 'sent';

export const RESEND_LABELS = {
  idle: 'Resend code',
  sending: 'Sending…',
  sent: 'Code sent',
} as const satisfies Record<ResendState, string>;

/** How long "Code sent" stands before another code can be asked for. */
const PAUSE_MS = 4000;

interface Resend {
  state: Pick<Store<ResendState>, 'get' | 'subscribe'>;
  /** Does nothing while a code is on its way or has just been sent. */
  resend(send: () => Promise<StepResult>, onFailure: (failure: StepFailure) => void): Promise<void>;
  /** Stands by until the returned function is called; an answer that comes later counts for nothing. */
  start(): () => void;
}

export function createResend(): Resend {
  const state = createStore<ResendState>('idle');
  let isShown = false;
  let pause: ReturnType<typeof setTimeout> | undefined;

  return {
    state,
    async resend(send, onFailure) {
      if (state.get() !== 'idle') return;
      state.set('sending');
      const result = await send();
      if (!isShown) return;
      if (result.ok) {
        succeed();
        state.set('sent');
        pause = setTimeout(() => state.set('idle'), PAUSE_MS);
      } else {
        state.set('idle');
        onFailure(result);
      }
    },
    start() {
      isShown = true;
      return () => {
        isShown = false;
        clearTimeout(pause);
        state.set('idle');
      };
    },
  };
}
