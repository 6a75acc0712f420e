import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { begunWords, endWords, giveBack, hasBegun } from '@/app-state/begun-words';
import { lockJudge, type Lock } from '@/app-state/thread-lock';
import type { DraftAttachment, PickedFile } from '@/attachments/draft-attachment';
import type { HeldDrafts } from '@/attachments/drafts';
import type { Question } from '@/message/questions';
import { onStrayKey } from '@/platform/stray-keys';

import { useSayAskedQuestion, type AskedQuestion } from './asked-question';
import { answersPlace, handOnAnswers, moreOf } from './given-answers';
import { ComposerQuestion } from './composer-question';

/** The attachments of the form. They are ready at once. */
const discard = vi.fn();
const asOptions = vi.fn();
vi.mock('@/attachments/use-attachments', () => ({
  useAttachments: (options: object, files: HeldDrafts) => {
    asOptions(options);
    const add = (picked: readonly PickedFile[]) => {
      const drafts = picked.map((file) => ({ ...file, id: file.uri, status: 'ready', sent: { id: file.uri, name: file.name } }));
      files.set((now) => [...now, ...(drafts as unknown as DraftAttachment[])]);
      return [];
    };
    const release = () => {
      const drafts = files.get();
      files.set([]);
      return { sent: drafts.map(({ sent }) => sent), drafts };
    };
    return { add, release, discard, remove: vi.fn(), retry: vi.fn() };
  },
}));

/** Lets a picker answer. */
let answerPicker: (names: string[]) => void;
vi.mock('@/attachments/attach-from', () => ({
  attachFrom: (_: string, { add }: { add: (files: PickedFile[]) => unknown }) => {
    answerPicker = (names) => void add(names.map((name) => ({ uri: `blob:${name}`, name, size: 1, type: 'image/png' })));
  },
}));

const said = vi.hoisted(() => vi.fn());
vi.mock('@/platform/read-out', () => ({ sayAloud: said }));

const hold = vi.hoisted(() => vi.fn());
vi.mock('@/platform/taps', () => ({ holdTouchesHere: hold, isByKey: () => true }));

vi.mock('@/attachments/attachment-tile', () => ({
  AttachmentTile: ({ attachment }: { attachment: DraftAttachment }) => <p>{attachment.name}</p>,
}));

const QUESTIONS: Question[] = [
  { id: 'photo', type: 'attachment', header: 'Kitchen', prompt: 'May I see it?' },
  { id: 'food', type: 'multi', header: 'Food', prompt: 'What not?', options: [{ label: 'Fish' }, { label: 'Nuts' }] },
  { id: 'size', type: 'single', prompt: 'How many?', options: [{ label: 'Two' }, { label: 'Four' }] },
];

const answer = vi.fn<AskedQuestion['answer']>();

function Chat({ asked, ...place }: { asked: AskedQuestion | null; threadId?: string; isShut?: boolean; leaving?: string | null }) {
  useSayAskedQuestion('t', asked);
  return <ComposerQuestion threadId="t" {...place} unlisted />;
}

const asks = (more: Partial<AskedQuestion> = {}): AskedQuestion => ({
  threadId: 't',
  id: 'm',
  questions: QUESTIONS,
  ready: true,
  answer,
  ...more,
});

let now = 0;
vi.spyOn(performance, 'now').mockImplementation(() => now);

const press = (role: string, name: string) => {
  now += 1000;
  return act(async () => {
    fireEvent.click(screen.getByRole(role, { name }));
    // A button takes the next press once the screen has shown what this one did.
    await new Promise((shown) => requestAnimationFrame(() => requestAnimationFrame(shown)));
  });
};
const isDisabled = (name: string) => screen.getByRole('button', { name }).getAttribute('aria-disabled') === 'true';

const judge = (lock: Lock) => lockJudge.set(() => () => lock);

beforeEach(() => {
  answer.mockReset();
  hold.mockReset();
});
afterEach(() => {
  cleanup();
  [...begunWords.get().keys()].forEach(endWords);
  judge('plain');
});

it('collects answers of every kind, and has them all still after a failed send', async () => {
  answer.mockResolvedValueOnce(false).mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce(true);
  render(<Chat asked={asks()} />);
  expect(asOptions.mock.lastCall?.[0]).toMatchObject({ unlisted: true });

  // The picker answers when the next question is asked already.
  await press('button', 'Photos');
  await press('button', 'Next');
  await act(async () => answerPicker(['oven.png']));
  expect(screen.queryByText('oven.png')).toBeNull();

  await press('checkbox', 'Nuts');
  await press('checkbox', 'Fish');
  await press('checkbox', 'Nuts');
  expect(screen.getByRole('checkbox', { name: 'Fish' }).getAttribute('aria-checked')).toBe('true');
  await press('button', 'Next');
  await press('radio', 'Two');
  await act(async () => void fireEvent.change(screen.getByRole('textbox', { name: 'How many?' }), { target: { value: ' Ten ' } }));
  expect(screen.getByRole('radio', { name: 'Two' }).getAttribute('aria-checked')).toBe('false');

  for (const problem of [true, true, false]) {
    await press('button', 'Send');
    expect(screen.queryByText('Couldn’t send. Your answers are still here.') !== null).toBe(problem);
  }
  const sent = [
    [
      { id: 'photo', attachments: ['oven.png'] },
      { id: 'food', selected: ['Fish'] },
      { id: 'size', text: 'Ten' },
    ],
    [{ id: 'blob:oven.png', name: 'oven.png' }],
  ];
  expect(answer.mock.calls).toEqual([sent, sent, sent]);
  expect(discard).toHaveBeenCalledOnce();
});

it('says aloud that something is asked, and brings the keys to each further question', async () => {
  said.mockReset();
  render(<Chat asked={asks()} />);
  expect(document.activeElement).toBe(document.body);
  screen.getByRole('button', { name: 'Next' }).focus();
  await press('button', 'Next');
  expect(document.activeElement).toBe(screen.getByRole('checkbox', { name: 'Fish' }));
  await press('button', 'Back');
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Photos' }));
  expect(said.mock.calls).toEqual([['Question: May I see it?']]);
});

it('takes words that are typed at its choices, until one is made', async () => {
  const elsewhere = vi.fn();
  const stop = onStrayKey(elsewhere);
  render(<Chat asked={asks({ id: 'typed', questions: QUESTIONS.slice(1) })} />);
  await press('button', 'Next');
  fireEvent.keyDown(document.activeElement!, { key: 'a' });
  expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'How many?' }));
  expect(elsewhere).not.toHaveBeenCalled();

  await press('radio', 'Two');
  screen.getByRole('radio', { name: 'Two' }).focus();
  fireEvent.keyDown(document.activeElement!, { key: 'a' });
  expect(elsewhere).toHaveBeenCalledOnce();
  stop();
});

it('leaves the keys where somebody writes when it is asked once more', () => {
  const withField = (asked: AskedQuestion | null) => (
    <>
      <Chat asked={asked} />
      <textarea />
    </>
  );
  const { rerender, container } = render(withField(asks()));
  rerender(withField(null));
  const field = container.querySelector(':scope > textarea') as HTMLElement;
  field.focus();
  rerender(withField(asks()));
  expect(document.activeElement).toBe(field);
});

it('can be sent once the reply is complete and something is answered', async () => {
  const questions = QUESTIONS.slice(2);
  const { rerender } = render(<Chat asked={asks({ questions, ready: false })} />);
  await press('radio', 'Four');
  expect(isDisabled('Send')).toBe(true);
  rerender(<Chat asked={asks({ questions })} />);
  expect(isDisabled('Send')).toBe(false);
  // What was chosen is still there, though the reply has gone on.
  expect(screen.getByRole('radio', { name: 'Four' }).getAttribute('aria-checked')).toBe('true');
});

it('goes one question on for two quick taps, and does not send', async () => {
  render(<Chat asked={asks({ id: 'two', questions: QUESTIONS.slice(1) })} />);
  await press('checkbox', 'Nuts');
  await press('button', 'Next');
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Send' })));
  expect(answer).not.toHaveBeenCalled();
});

it('holds the second tap of two where the next question comes to lie', () => {
  const { rerender } = render(<Chat asked={asks({ id: 'first' })} />);
  rerender(<Chat asked={asks({ id: 'first', ready: false })} />);
  expect(hold).not.toHaveBeenCalled();
  rerender(<Chat asked={asks({ id: 'second' })} />);
  expect(hold).toHaveBeenCalledOnce();
});

it('goes out of reach when the question is answered, and away with its thread', async () => {
  const { container, rerender } = render(<Chat asked={asks()} />);
  rerender(<Chat asked={null} />);
  expect(container.querySelector('[inert]')?.textContent).toContain('Kitchen');
  rerender(<Chat asked={null} threadId="other" leaving="t" />);
  expect(container.textContent).toContain('Kitchen');
  rerender(<Chat asked={null} threadId="other" />);
  expect(container.textContent).toBe('');
});

it('still has what was written when the person comes back from another chat, until it is sent', async () => {
  const { rerender } = render(<Chat asked={asks()} />);
  const comeBack = () => {
    rerender(<Chat asked={null} threadId="other" />);
    expect(screen.queryByText('Kitchen')).toBeNull();
    rerender(<Chat asked={asks()} />);
  };
  await press('button', 'Photos');
  await act(async () => answerPicker(['oven.png']));
  await press('button', 'Next');
  await press('checkbox', 'Nuts');
  comeBack();
  expect(screen.getByRole('checkbox', { name: 'Nuts' }).getAttribute('aria-checked')).toBe('true');

  answer.mockResolvedValueOnce(true);
  await press('button', 'Next');
  await press('button', 'Send');
  expect(answer.mock.lastCall?.[0][0]).toEqual({ id: 'photo', attachments: ['oven.png'] });
  expect(answer.mock.lastCall?.[1]).toHaveLength(1);
  comeBack();
  screen.getByText('May I see it?');
  expect(screen.queryByText('oven.png')).toBeNull();
});

it('still has its files when the answers fail after the person has gone to another chat', async () => {
  const { rerender } = render(<Chat asked={asks()} />);
  await press('button', 'Photos');
  await act(async () => answerPicker(['oven.png']));
  await press('button', 'Next');
  await press('button', 'Next');
  let end: (wasSent: boolean) => void = () => {};
  answer.mockReturnValueOnce(new Promise((resolve) => (end = resolve)));
  await press('button', 'Send');
  rerender(<Chat asked={null} threadId="other" />);
  await act(async () => end(false));

  rerender(<Chat asked={asks()} />);
  await press('button', 'Back');
  await press('button', 'Back');
  screen.getByText('oven.png');
});

it('still has answers that a computer refuses when the next question is asked already', async () => {
  const [first, next] = ['m', 'n'].map((id) => asks({ id, questions: QUESTIONS.slice(2), asker: 'A session' }));
  const { rerender } = render(<Chat asked={first!} />);
  await press('radio', 'Four');
  answer.mockResolvedValueOnce(true);
  await press('button', 'Send');
  rerender(<Chat asked={next!} />);
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();
  rerender(<Chat asked={first!} />);
  screen.getByRole('radio', { name: 'Four', checked: true });
});

it('takes up answers that come back while it is shown, beside those given since', async () => {
  render(<Chat asked={asks()} />);
  await press('button', 'Next');
  await press('checkbox', 'Fish');
  const more = moreOf({
    values: [
      ['food', { selected: ['Nuts'], text: '' }],
      ['size', { selected: ['Four'], text: '' }],
    ],
  });
  act(() => giveBack(answersPlace('m', 't'), { text: '', more }));
  const isChecked = (role: string, name: string) => screen.getByRole(role, { name }).getAttribute('aria-checked');
  expect([isChecked('checkbox', 'Fish'), isChecked('checkbox', 'Nuts')]).toEqual(['true', 'false']);
  await press('button', 'Next');
  expect(isChecked('radio', 'Four')).toBe('true');
});

it('shows nothing of an answer while the lock of its thread is shut, and has it still once that is open', async () => {
  const { rerender, container } = render(<Chat asked={asks()} />);
  await press('button', 'Next');
  await press('checkbox', 'Nuts');
  act(() => judge('shut'));
  rerender(<Chat asked={null} isShut />);
  expect(container.textContent).toBe('');
  act(() => judge('open'));
  rerender(<Chat asked={asks()} />);
  screen.getByRole('checkbox', { checked: true });
});

it('keeps nothing once every answer was taken back', async () => {
  render(<Chat asked={asks()} />);
  await press('button', 'Next');
  await press('checkbox', 'Nuts');
  expect(hasBegun()).toBe(true);
  await press('checkbox', 'Nuts');
  await press('button', 'Next');
  expect(hasBegun()).toBe(false);
});

it('hands on what was written for questions that are asked no more, and drops what was only chosen', () => {
  const begin = (askedAs: string, selected: string[], text: string) =>
    giveBack(answersPlace(askedAs, 't'), { text: '', more: moreOf({ step: 1, values: [['q', { selected, text }]] }) });
  begin('m', [], 'Still asked');
  begin('settled', [], 'Half a sen');
  begin('chosen', ['Nuts'], '');
  giveBack(answersPlace('arrived', 't'), { text: '', more: moreOf({ sent: true, values: [['q', { selected: [], text: 'Sent' }]] }) });
  handOnAnswers('t', (askedAs) => askedAs !== 'm');
  const left = [...begunWords.get().values()].map(({ at, text, more }) => [at, text, typeof more?.why]);
  expect(left).toEqual([['answers m', '', 'undefined'], ['message t', 'Half a sen', 'string']]);
});
