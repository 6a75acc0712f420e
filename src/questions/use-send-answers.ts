import { useRef, useState } from 'react';
import { Keyboard } from 'react-native';

import type { FormResult, QuestionFormState } from './use-question-form';

/** Sends the answers of a form, once at a time. A failed send leaves the form as it was. */
export function useSendAnswers() {
  const [busy, setBusy] = useState(false);
  const [failed, setFailed] = useState(false);
  // A second press may come before the form has been drawn anew.
  const isUnderWay = useRef(false);

  const send = async (work: () => Promise<boolean>) => {
    if (isUnderWay.current) return;
    isUnderWay.current = true;
    setBusy(true);
    setFailed(false);
    Keyboard.dismiss();
    try {
      setFailed(!(await work()));
    } catch {
      setFailed(true);
    }
    isUnderWay.current = false;
    setBusy(false);
  };

  return { busy, failed, send };
}

/** What is sent: everything in the form, in the way that `submit` knows. It comes true when the answers went out. */
export const sendingForm =
  (form: Pick<QuestionFormState, 'finish' | 'settle'>, submit: (result: FormResult) => Promise<boolean>) =>
  async (): Promise<boolean> => {
    const result = form.finish();
    let wasSent = false;
    try {
      wasSent = await submit(result);
    } finally {
      form.settle(result, wasSent);
    }
    return wasSent;
  };
