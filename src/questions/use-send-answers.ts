import { useRef, useState } from 'react';
import { Keyboard } from 'react-native';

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
