/*
 * Binds the resending of a code to a small text action, which can be pressed only while it is idle
 * and the caller has not disabled it.
 */
import { TextAction } from '@/controls/form/text-action';

import type { StepFailure, StepResult } from '../step';
import { useResend } from '../use-resend';

interface ResendCodeProps {
  send: () => Promise<StepResult>;
  onFailure: (failure: StepFailure) => void;
  disabled?: boolean;
}

export function ResendCode({ send, onFailure, disabled = false }: ResendCodeProps) {
  const { state, label, resend } = useResend(send, onFailure);
  const isIdle = state === 'idle';
  return (
    <TextAction label={label} tone={isIdle ? 'default' : 'muted'} disabled={disabled || !isIdle} onPress={resend} />
  );
}
