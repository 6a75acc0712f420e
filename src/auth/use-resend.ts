/*
 * Ties one resend action to a component: its state picks the label, and `resend` passes on the
 * caller's `send` and `onFailure`.
 */
import { useEffect, useState } from 'react';

import { useStore } from '@/foundation/store';

import { createResend, RESEND_LABELS } from './resend';
import type { StepFailure, StepResult } from './step';

/** The action that asks for another code, with its label. */
export function useResend(send: () => Promise<StepResult>, onFailure: (failure: StepFailure) => void) {
  // Given as an initializer, so the same action lasts through every render.
  const [action] = useState(createResend);
  const state = useStore(action.state);
  useEffect(() => action.start(), [action]);
  return { state, label: RESEND_LABELS[state], resend: () => action.resend(send, onFailure) };
}
