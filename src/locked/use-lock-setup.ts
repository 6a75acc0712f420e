import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import { voiceCall, voiceCallOn } from '@/app-state/voice-call';
import { fail, succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { writeClipboard } from '@/platform/clipboard';
import { holdTouchesHere } from '@/platform/taps';
import { share } from '@/platform/share';

import type { LockRequest } from './lock-request';
import { isCancelled, lockFailure, lockThread } from './lock-thread';
import { KEY, PASSWORD, recoveryNote } from './lock-words';
import { ratePassword } from './password-rating';
import { endUnseen } from './unseen-key';

export type LockStep = 'intro' | 'password' | 'key' | 'done';

interface Errors {
  password?: string;
  confirmation?: string;
  /** Of the whole step. */
  form?: string;
}

const NO_ERRORS: Errors = {};
const COPIED_MS = 1600;

export const isWeak = (password: string) => password !== '' && ratePassword(password).score <= 1;

export type LockSetup = ReturnType<typeof useLockSetup>;

/** Leads through the locking of a thread. `onLocked` is called as soon as it is locked. */
export function useLockSetup(thread: LockRequest, onLocked: () => void, onClose: () => void) {
  const client = useConvex();
  const [step, setStep] = useState<LockStep>(thread.recoveryCode === undefined ? 'intro' : 'key');
  const { busy, run, isShown: isThere } = useTask();
  const [progress, setProgress] = useState(0);
  const [waits, setWaits] = useState(false);
  const [errors, setErrors] = useState(NO_ERRORS);
  const [recoveryCode, setRecoveryCode] = useState<string | null>(thread.recoveryCode ?? null);
  const [saved, setSaved] = useState(false);
  const [copied, setCopied] = useState(false);
  const [endsCall] = useState(() => voiceCallOn() && voiceCall()?.threadId === thread.id);
  useEffect(() => {
    if (!copied) return;
    const timer = setTimeout(() => setCopied(false), COPIED_MS);
    return () => clearTimeout(timer);
  }, [copied]);

  const dismissible = (!busy || waits) && step !== 'key';
  const goTo = (next: LockStep) => () => {
    // The next step has its buttons in the same place.
    holdTouchesHere();
    setErrors(NO_ERRORS);
    setStep(next);
  };

  async function lockWith(password: string): Promise<boolean> {
    try {
      const code = await lockThread(client, thread, password, {
        cancelled: () => !isThere.current,
        onProgress: (share) => {
          if (isThere.current) setProgress(Math.floor(share * 100) / 100);
        },
        onWait: () => isThere.current && setWaits(true),
      });
      onLocked();
      if (!isThere.current) return true;
      succeed();
      setRecoveryCode(code);
      setStep('key');
      return true;
    } catch (error) {
      if (isCancelled(error)) return false;
      if (!isThere.current) {
        tellFailure("Couldn't lock this thread", lockFailure(error));
        return false;
      }
      fail();
      setErrors({ form: lockFailure(error) });
      return false;
    }
  }

  return {
    step,
    busy,
    progress,
    waits,
    errors,
    recoveryCode,
    saved,
    copied,
    endsCall,
    /** The person may leave. While the key is on screen they would lose it. */
    dismissible,
    clearErrors: () => setErrors((current) => (Object.keys(current).length > 0 ? NO_ERRORS : current)),
    toPassword: goTo('password'),
    toIntro: goTo('intro'),
    toDone() {
      endUnseen(thread.id);
      goTo('done')();
    },
    close() {
      if (dismissible) onClose();
    },

    /** Comes true when the thread was locked. */
    async lock(password: string, confirmation: string): Promise<boolean> {
      const mistake =
        password === '' ? { password: PASSWORD.empty } : confirmation !== password ? { confirmation: PASSWORD.mismatch } : null;
      if (mistake) {
        setErrors(mistake);
        return false;
      }
      const isLocked = await run(() => {
        setErrors(NO_ERRORS);
        setProgress(0);
        setWaits(false);
        return lockWith(password);
      });
      return isLocked ?? false;
    },

    async copy() {
      if (recoveryCode === null) return;
      if (await writeClipboard(recoveryCode)) {
        succeed();
        setCopied(true);
        setSaved(true);
      } else {
        fail();
        setErrors({ form: KEY.copyFailed });
      }
    },

    async share() {
      if (recoveryCode === null) return;
      try {
        await share({ message: recoveryNote(recoveryCode, new Date()) });
        setSaved(true);
      } catch {
        setErrors({ form: KEY.shareFailed });
      }
    },
  };
}
