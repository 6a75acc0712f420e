import { useSecondTap } from '@/foundation/second-tap';

import { QuestionFiles } from './question-files';
import { QuestionForm } from './question-form';
import { QuestionPanel, type QuestionPanelProps } from './question-panel';
import { useFollowedQuestion } from './use-followed-question';
import { useQuestionForm, type FormResult } from './use-question-form';
import { useSendAnswers } from './use-send-answers';

interface Props extends Pick<QuestionPanelProps, 'questions' | 'asking' | 'answered' | 'answers'> {
  /** Names what asks. */
  askedAs: string;
  threadId: string | null;
  /** The answers may be sent. */
  open: boolean;
  /** Comes true when they went out. */
  submit: (result: FormResult) => Promise<boolean>;
  /** The caller is still sending. */
  pending?: boolean;
}

/** Some questions that are asked and answered within a card. */
export function ChatQuestion({ questions, askedAs, threadId, open, submit, pending = false, ...shown }: Props) {
  const form = useQuestionForm(questions, { askedAs, threadId });
  const { busy: isSending, failed, send } = useSendAnswers();
  const busy = isSending || pending;
  const isLast = form.step === form.count - 1;
  const act = useSecondTap(form.step);
  const asking = useFollowedQuestion(form.current, shown.asking);
  const canSend = !pending && open && form.answered && form.filesReady;

  const proceed = () => {
    if (!isLast) form.next();
    else if (canSend) void send(() => form.send(submit));
  };

  return (
    <QuestionPanel
      {...shown}
      questions={questions}
      current={form.current}
      busy={busy}
      canProceed={!isLast || canSend}
      onBack={form.back}
      onProceed={() => act(proceed)}
    >
      {(step, live) => {
        const question = questions[step];
        if (!question) return null;
        const { selected, text, files } = form.givenTo(question);
        return (
          <QuestionForm
            ref={live ? asking : undefined}
            question={question}
            step={step}
            count={form.count}
            selected={selected}
            text={text}
            current={live}
            busy={busy}
            failed={failed}
            onChoose={form.choose}
            onText={form.setText}
          >
            <QuestionFiles
              files={files}
              notice={form.notice}
              onPick={form.pick}
              onRemove={form.removeFile}
              onRetry={form.retryFile}
            />
          </QuestionForm>
        );
      }}
    </QuestionPanel>
  );
}
