import { useEffect, useLayoutEffect, useRef, useState } from 'react';

import { attachFrom, type AttachSource } from '@/attachments/attach-from';
import type { DraftAttachment, PickedFile } from '@/attachments/draft-attachment';
import type { Notice } from '@/attachments/notice';
import { useAttachments } from '@/attachments/use-attachments';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { clamp } from '@/foundation/clamp';
import { detent } from '@/foundation/haptics';
import { createStore, useStore } from '@/foundation/store';
import { toAnswer, type Answer, type Question } from '@/message/questions';
import { useSteadyCallback } from '@/platform/steady-callback';

import { begunAnswers, forgetBegun, markOf, noteBegun } from './begun-answers';
import { choose, NO_VALUE, write, type FormValue, type FormValues } from './form-values';

interface GivenAnswer extends FormValue {
  files: readonly DraftAttachment[];
}

export interface FormResult {
  answers: Answer[];
  attachments: SentAttachment[];
  drafts: readonly DraftAttachment[];
}

export type QuestionFormState = ReturnType<typeof useQuestionForm>;

const NO_VALUES: FormValues = new Map();
const NO_FILES: readonly DraftAttachment[] = [];
const isReady = ({ status }: DraftAttachment) => status === 'ready';

interface Options {
  /** Keeps the files out of the person's library, as in a chat that is not saved. */
  unlisted?: boolean;
  /** Why no files are taken. */
  noFiles?: string;
  /** Names what asks: what is answered to it is still there when the form comes again. */
  askedAs?: string;
  threadId?: string | null;
}

/** What the person answers to some questions, one after the other. Any of them can be skipped. */
export function useQuestionForm(questions: readonly Question[], { unlisted = false, noFiles, askedAs, threadId = null }: Options = {}) {
  const [begun] = useState(() => begunAnswers(askedAs));
  const [heldStep, setStep] = useState(begun?.step ?? 0);
  const [values, setValues] = useState(begun?.values ?? NO_VALUES);
  const [notice, setNotice] = useState<Notice | null>(null);
  const list = useAttachments({
    unlisted,
    closed: noFiles,
    onFailure: (message) => setNotice({ message }),
    onRefused: ({ message }) => setNotice({ message }),
  });
  // By the marks of the files. A file stays with its question also when it comes back after a failed send.
  const [owners] = useState(() => createStore<ReadonlyMap<string, string>>(begun?.owners ?? new Map()));
  const ownerOf = useStore(owners);

  const { attachments } = list;
  /** On their way with the answers, which may fail when the person is in another chat. */
  const sending = useRef(NO_FILES);
  const hasLeft = useRef(false);
  useEffect(() => {
    if (askedAs === undefined || (values === NO_VALUES && ownerOf.size === 0)) return;
    const files = [...sending.current, ...attachments.filter(isReady)];
    noteBegun(askedAs, { threadId, step: heldStep, values, files, owners: ownerOf });
  }, [askedAs, threadId, heldStep, values, attachments, ownerOf]);
  const takeUp = useSteadyCallback(() => {
    if (begun) list.restore(begun.files);
    begun?.onTaken?.();
  });
  useEffect(() => void takeUp(), [takeUp]);
  // Before the list closes, which deletes the copies of what it still holds.
  const leave = useSteadyCallback(() => {
    hasLeft.current = true;
    if (askedAs !== undefined) list.discard(list.release().drafts.filter((file) => !isReady(file)));
  });
  useLayoutEffect(() => {
    hasLeft.current = false;
    return () => leave();
  }, [leave]);

  const count = questions.length;
  const step = clamp(heldStep, 0, Math.max(0, count - 1));
  const current = questions[step];

  const givenTo = ({ id, type }: Question): GivenAnswer => ({
    ...(values.get(id) ?? NO_VALUE),
    files: type === 'attachment' ? attachments.filter((file) => ownerOf.get(markOf(file)) === id) : NO_FILES,
  });
  const answerTo = (question: Question) => {
    const given = givenTo(question);
    return toAnswer(question, given, given.files);
  };

  return {
    step,
    count,
    current,
    ...(current ? givenTo(current) : { ...NO_VALUE, files: NO_FILES }),
    givenTo,
    notice,
    /** There is something to send. */
    answered: questions.some((question) => !answerTo(question).skipped),
    filesReady: attachments.every(isReady),

    choose(value: string) {
      if (!current) return;
      detent();
      setValues((now) => choose(now, current, value));
    },
    setText(text: string) {
      if (current) setValues((now) => write(now, current, text));
    },
    /** The files go to the question that is asked now, even if another one is when the picker has done. */
    pick(source: AttachSource) {
      if (!current) return;
      const add = (files: PickedFile[]) => {
        owners.set((now) => new Map([...now, ...files.map(({ uri }) => [uri, current.id] as const)]));
        return list.add(files);
      };
      void attachFrom(source, { add }, setNotice);
    },
    // What was said of a file that failed is settled then.
    removeFile(id: string) {
      setNotice(null);
      list.remove(id);
    },
    retryFile(id: string) {
      setNotice(null);
      list.retry(id);
    },

    back: () => setStep(Math.max(0, step - 1)),
    next: () => setStep(Math.min(count - 1, step + 1)),

    /** Everything that is to be sent. `settle` must follow. */
    finish(): FormResult {
      const answers = questions.map(answerTo);
      const { sent, drafts } = list.release();
      sending.current = drafts;
      return { answers, attachments: sent, drafts };
    },
    /** Ends a send. Files that did not go out come back. */
    settle({ drafts }: FormResult, wasSent: boolean) {
      sending.current = NO_FILES;
      if (!wasSent) {
        // The list is closed then, and would delete the copies that the next form takes up.
        if (!hasLeft.current || askedAs === undefined) list.restore(drafts);
        return;
      }
      list.discard(drafts);
      if (askedAs !== undefined) forgetBegun(askedAs);
    },
  };
}
