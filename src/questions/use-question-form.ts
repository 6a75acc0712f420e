import { useState } from 'react';

import { begunWords, endWords, giveBack, useWords, writeWords } from '@/app-state/begun-words';
import { attachFrom, type AttachSource } from '@/attachments/attach-from';
import { draftsIn, heldWith } from '@/attachments/begun-files';
import type { DraftAttachment, PickedFile } from '@/attachments/draft-attachment';
import type { Notice } from '@/attachments/notice';
import { useAttachments } from '@/attachments/use-attachments';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { clamp } from '@/foundation/clamp';
import { whileHere } from '@/foundation/forget-user';
import { detent } from '@/foundation/haptics';
import { toAnswer, type Answer, type Question } from '@/message/questions';

import { answersPlace, noteAnswers, ownerIn, stepIn, valueIn } from './given-answers';
import { choose, NO_VALUE, write, type FormValue } from './form-values';

interface GivenAnswer extends FormValue {
  files: readonly DraftAttachment[];
}

export interface FormResult {
  answers: Answer[];
  attachments: SentAttachment[];
}

const NO_FILES: readonly DraftAttachment[] = [];

interface Options {
  /** Names what asks: what is answered to it is still there when the form comes again. */
  askedAs: string;
  threadId: string | null;
  /** Keeps the files out of the person's library, as in a chat that is not saved. */
  unlisted?: boolean;
  /** Why no files are taken. */
  noFiles?: string;
  /** Who asks may refuse the answers when the form has gone. They end with the question. */
  isRefusedLate?: boolean;
}

/** What the person answers to some questions, one after the other. Any of them can be skipped. */
export function useQuestionForm(questions: readonly Question[], { askedAs, threadId, unlisted = false, noFiles, isRefusedLate = false }: Options) {
  const place = { ...answersPlace(askedAs, threadId), passing: unlisted };
  const begun = useWords(place.at);
  /** On their way they belong to whoever sends them. The form shows them until it has gone. */
  const [sending, setSending] = useState<typeof begun>();
  const shown = begun ?? sending;
  const [heldStep, setStep] = useState(() => stepIn(begun));
  const [notice, setNotice] = useState<Notice | null>(null);
  const now = () => begunWords.get().get(place.at);
  const list = useAttachments(
    {
      unlisted,
      closed: noFiles,
      onFailure: (message) => setNotice({ message }),
      onRefused: ({ message }) => setNotice({ message }),
    },
    heldWith(now, (files) => writeWords(place, { files })),
  );

  const count = questions.length;
  const step = clamp(heldStep, 0, Math.max(0, count - 1));
  const current = questions[step];
  const attachments = draftsIn(shown);

  const givenTo = ({ id, type }: Question): GivenAnswer => ({
    ...valueIn(shown, id),
    files: type === 'attachment' ? attachments.filter((file) => ownerIn(shown, file.id) === id) : NO_FILES,
  });
  const answerTo = (question: Question) => {
    const given = givenTo(question);
    return toAnswer(question, given, given.files);
  };
  /** Who asked may have taken them and refused them later. */
  const takeUp = () => {
    if (sending && !now()) giveBack(place, sending);
    setSending(undefined);
  };
  const goTo = (next: number) => {
    setStep(next);
    if (now()) noteAnswers(place, { step: next });
  };
  const note = (change: (value: FormValue) => FormValue) => {
    if (!current) return;
    takeUp();
    noteAnswers(place, { step, values: [[current.id, change(valueIn(now(), current.id))]] });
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
    filesReady: attachments.every(({ status }) => status === 'ready'),

    choose(value: string) {
      if (!current) return;
      detent();
      note((before) => choose(before, current, value));
    },
    setText: (text: string) => note(() => write(text)),
    /** The files go to the question that is asked now, even if another one is when the picker has done. */
    pick(source: AttachSource) {
      if (!current) return;
      const add = (files: PickedFile[]) => {
        takeUp();
        const before = draftsIn(now());
        const rejections = list.add(files);
        const taken = draftsIn(now()).filter((file) => !before.includes(file));
        noteAnswers(place, { step, owners: taken.map(({ id }) => [id, current.id]) });
        return rejections;
      };
      void attachFrom(source, { add }, setNotice);
    },
    // What was said of a file that failed is settled then.
    removeFile(id: string) {
      setNotice(null);
      takeUp();
      list.remove(id);
      noteAnswers(place, {});
    },
    retryFile(id: string) {
      setNotice(null);
      list.retry(id);
    },

    back: () => goTo(Math.max(0, step - 1)),
    next: () => goTo(Math.min(count - 1, step + 1)),

    /** Hands over everything that is to be sent. What doesn't go out comes back. */
    async send(submit: (result: FormResult) => Promise<boolean>): Promise<boolean> {
      const answers = questions.map(answerTo);
      takeUp();
      if (isRefusedLate) {
        noteAnswers(place, { sent: true });
        const isTaken = await whileHere(submit({ answers, attachments: [] })).catch(() => false);
        if (!isTaken) noteAnswers(place, {});
        return isTaken;
      }
      const words = now();
      const { sent, drafts } = list.release();
      setSending(words);
      endWords(place.at);
      const isSent = await whileHere(submit({ answers, attachments: sent })).catch(() => false);
      if (isSent) list.discard(drafts);
      else if (words) {
        giveBack(place, words);
        setSending(undefined);
      }
      return isSent;
    },
  };
}
