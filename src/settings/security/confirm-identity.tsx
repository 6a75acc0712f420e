/*
 * Takes the signed-in person through an identity check and calls `onVerified` once the last step
 * is done. `beginCheck` and `answerCheck` each lead to a step, and `goOn` either ends the check or
 * stores the next method. That method alone decides which field, prompt and extra buttons are
 * drawn. Both requests go through one task, whose feedback fills the footer. All the fields share
 * one text holder, so `goOn` and `switchTo` empty it before another question is answered.
 */
import { useSession } from '@clerk/expo';
import { useEffect, useState } from 'react';

import { CODE_LENGTH } from '@/auth/input-checks';
import { BACK_TO_FACTOR } from '@/auth/second-factor';
import { useAuthTask } from '@/auth/use-auth-task';
import { useResend } from '@/auth/use-resend';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { disabled, foregroundStyle } from '@/kit/modifiers';
import { useNativeText } from '@/kit/rows/native-text';
import { LoadingRow } from '@/kit/rows/plain-rows';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Text } from '@/kit/text';

import { BackupCodeField, CodeField, PasswordField } from './fields';
import { answerCheck, beginCheck, resendCheckCode, type CheckedSession, type CheckMethod, type CheckStep, type CodeMethod } from './identity-check';

interface CheckPurpose {
  /** Ends the sentence that asks for an answer: "to delete your account". */
  reason: string;
  /** What the button says that hands an answer in, and while the answer is looked at. */
  action: string;
  working: string;
  destructive?: boolean;
}

const DELETION: CheckPurpose = {
  reason: 'to delete your account',
  action: 'Delete account',
  working: 'Deleting…',
  destructive: true,
};

interface ConfirmIdentityProps {
  level: string;
  onVerified: () => void;
  onCancel: () => void;
  purpose?: CheckPurpose;
}

/**
 * The part of a step that succeeded. It covers both the end of the check (`done`) and a further
 * question with its method.
 */
type Passed = Extract<CheckStep, { ok: true }>;

const NO_SESSION = "Couldn't start the check. Sign out, sign back in, then try again.";

/** Has the person show that it is them, by as many factors as the service wants. */
export function ConfirmIdentity({ level, onVerified, onCancel, purpose = DELETION }: ConfirmIdentityProps) {
  const { session } = useSession();
  const { danger, foreground } = useColors();
  const task = useAuthTask<'start' | 'confirm'>();
  const text = useNativeText();
  // Null means there is no question to answer. `isStarting` then tells whether to show the loading
  // row or the button that tries again.
  const [method, setMethod] = useState<CheckMethod | null>(null);
  const [isStarting, setIsStarting] = useState(true);
  // Is not set back once true: `onVerified` may start slow work, and until this view goes away no
  // second answer may be sent and Cancel stays off.
  const [hasPassed, setHasPassed] = useState(false);

  const goOn = (step: Passed) => {
    if (step.done) {
      setHasPassed(true);
      onVerified();
      return;
    }
    setMethod(step.method);
    text.set('');
    // A step can succeed and still carry a problem, which is shown beside the new question.
    if (step.problem) task.show(step.problem);
  };

  // Runs on mount and again from "Try again". Without a session nothing is asked of the service:
  // ending the start is enough to bring up `NO_SESSION` and the button.
  const start = useSteadyCallback(() => {
    if (!session) return setIsStarting(false);
    setIsStarting(true);
    void task.run('start', () => beginCheck(session, level), { onSuccess: goOn, onFailure: () => setIsStarting(false) });
  });
  useEffect(start, [start]);

  // Takes the answer as an argument because a code field hands over its completed code itself,
  // while the button and the submit key read the text holder.
  const confirm = (answer: string) => {
    if (!session || !method || hasPassed) return;
    void task.run('confirm', () => answerCheck(session, method, answer), {
      onSuccess: goOn,
      onFailure(failure) {
        // A refused code is wiped so that the next can be typed at once. A refused password stays,
        // to be corrected.
        if (failure.feedback.field === 'code') text.set('');
        // Only a failure that carries `isOver` ends this check. Dropping the method then swaps the
        // field for "Try again", which begins a new one. After other failures the same question
        // stays open.
        if (!('isOver' in failure)) return;
        setMethod(null);
        setIsStarting(false);
      },
    });
  };

  // Changes the question without a request. Feedback about a code belongs to the field being left,
  // so it goes too.
  const switchTo = (other: CheckMethod) => {
    setMethod(other);
    text.set('');
    task.clear('code');
  };

  // Starting doesn't count as busy here, but a passed check does, so the button keeps its working
  // label until the view is gone.
  const isBusy = task.busy === 'confirm' || hasPassed;
  const field = {
    text,
    autoFocus: true,
    onChange: () => task.clear(method?.kind === 'password' ? 'password' : 'code'),
    onSubmit: () => confirm(text.value),
  };
  const answerField = () => {
    if (!method) return isStarting ? <LoadingRow /> : <Button label="Try again" onPress={start} />;
    if (method.kind === 'password') return <PasswordField {...field} />;
    if (method.kind === 'backup') return <BackupCodeField {...field} />;
    // The key gives each step and strategy a field of its own. Two code questions in a row would
    // otherwise reuse one mounted field, and it would not take the focus anew.
    return <CodeField key={`${method.step} ${method.strategy}`} {...field} onComplete={confirm} />;
  };
  // The missing session is told of only after the start has ended. Until then, and whenever there
  // is a session, the task's own feedback counts.
  const problem = session || isStarting ? task.feedback?.message : NO_SESSION;

  return (
    <>
      <Section footer={<SectionFooter error={problem}>{!problem && method && promptFor(method, purpose.reason)}</SectionFooter>}>
        {answerField()}
      </Section>
      <Section>
        {method && (
          <Button
            role={purpose.destructive ? 'destructive' : undefined}
            onPress={() => confirm(text.value)}
            modifiers={[disabled(isBusy)]}
          >
            <Text modifiers={[foregroundStyle(purpose.destructive ? danger : foreground)]}>
              {isBusy ? purpose.working : purpose.action}
            </Text>
          </Button>
        )}
        {session && method?.kind === 'code' && method.strategy !== 'totp' && (
          <ResendRow session={session} method={method} off={isBusy} onFailure={({ feedback }) => task.show(feedback)} />
        )}
        {method?.kind === 'code' && method.orBackup && (
          <Button
            label="Use a backup code"
            onPress={() => switchTo({ kind: 'backup', instead: method })}
            modifiers={[disabled(isBusy)]}
          />
        )}
        {method?.kind === 'backup' && (
          <Button
            label={BACK_TO_FACTOR[method.instead.strategy] ?? ''}
            onPress={() => switchTo(method.instead)}
            modifiers={[disabled(isBusy)]}
          />
        )}
        <Button label="Cancel" onPress={onCancel} modifiers={[disabled(hasPassed)]} />
      </Section>
    </>
  );
}

/**
 * The reason closes each sentence: with the default purpose a password is asked for as "Enter your
 * password to delete your account."
 */
function promptFor(method: CheckMethod, reason: string): string {
  if (method.kind === 'password') return `Enter your password ${reason}.`;
  if (method.kind === 'backup') return `Enter one of your backup codes ${reason}.`;
  const code = `Enter the ${CODE_LENGTH}-digit code`;
  if (method.strategy === 'totp') return `${code} from your authenticator app ${reason}.`;
  return method.destination ? `${code} sent to ${method.destination} ${reason}.` : `${code} we sent you ${reason}.`;
}

interface ResendRowProps {
  session: CheckedSession;
  method: CodeMethod;
  off: boolean;
  /**
   * Taken from `useResend` itself, so the two can't drift apart.
   */
  onFailure: Parameters<typeof useResend>[1];
}

function ResendRow({ session, method, off, onFailure }: ResendRowProps) {
  const { state, label, resend } = useResend(() => resendCheckCode(session, method), onFailure);
  // Off while an answer is being checked, and in every state of the resend other than idle.
  return <Button label={label} onPress={() => void resend()} modifiers={[disabled(off || state !== 'idle')]} />;
}
