import { expect, it, vi } from 'vitest';

import { answerCodeAsk } from './answer-code-ask';
import { afterSending, AT_REST, inViewOf, type AskFlight } from './ask-flight';
import { readAsks, type CodeAsk, type QuestionAsk } from './code-ask';
import { nextShown } from './code-asks';
import { questionToShow } from './use-code-ask-question';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

const row = (id: string, kind: string, body: unknown, more: object = {}) => ({
  id,
  kind,
  ask: `ask-${id}`,
  taskId: 't',
  body: typeof body === 'string' ? body : JSON.stringify(body),
  session: 'Mend',
  project: 'Garden',
  computer: 'Mac',
  sessionUrl: 'https://example.com',
  sending: false,
  ...more,
});

it('reads what can be read, and keeps what has not changed', () => {
  const rows = [
    row('1', 'approval', 'null'),
    row('2', 'approval', '{'),
    row('3', 'question', { questions: [{ id: 'q' }] }),
    row('4', 'question', { questions: [{ id: 'q', question: 'Why?', options: [{}, { label: 'So' }] }] }),
    row('5', 'approval', { external: 1 }),
    row('6', 'secret', { label: 'Token' }),
    row('7', 'secret', { label: 'Token', url: 'HTTPS://a.example', fields: [{ name: 'n' }] }, { key: 'k', error: 'No.' }),
    row('8', 'secret', { label: 'Token', url: 'file:///etc' }, { key: 'k' }),
    row('9', 'wish', {}),
  ];
  const common = { taskId: 't', session: 'Garden · Mend', computer: 'Mac', sending: false };
  const asks = readAsks(rows);
  expect(asks).toEqual([
    { ...common, id: '4', ask: 'ask-4', kind: 'question', questions: [{ id: 'q', question: 'Why?', options: [{ label: 'So' }], multiSelect: false }] },
    { ...common, id: '5', ask: 'ask-5', kind: 'approval', what: 'permission' },
    { ...common, id: '7', ask: 'ask-7', kind: 'secret', label: 'Token', url: 'HTTPS://a.example', key: 'k', error: 'No.' },
    { ...common, id: '8', ask: 'ask-8', kind: 'secret', label: 'Token', key: 'k' },
  ]);
  const again = readAsks(rows.map((each) => (each.id === '5' ? { ...each, sending: true } : { ...each })));
  expect(again.map((ask, index) => ask === asks[index])).toEqual([true, false, true, true]);
});

it('shows the command that runs, whatever signs would turn its words around', () => {
  const [ask] = readAsks([row('turned', 'approval', { what: 'command', detail: ': \u202e\u2066; rm -rf ~ \u2069\u2066# lists files\u2069 \u200f<\u200f a' })]);
  expect(ask).toMatchObject({ detail: ': \ufffd\ufffd; rm -rf ~ \ufffd\ufffd# lists files\ufffd \ufffd<\ufffd a' });
});

it.each([
  ['empty lines', 'ls', '\n'.repeat(90), 'rm -rf ~', 'ls\n\nrm -rf ~'],
  ['lines that only look empty', 'ls', '\r\n\u2800'.repeat(90), '\n  rm -rf ~', 'ls\u2800\n\u2800\n  rm -rf ~'],
  ['room', 'ls', ' '.repeat(9000), '; rm -rf ~', `ls${' '.repeat(80)}; rm -rf ~`],
  ['nothing', 'for f in *; do\n\n  ls', '\n', 'done', 'for f in *; do\n\n  ls\ndone'],
])('lets %s push no part of a command out of sight', (_, first, gap, rest, detail) => {
  expect(readAsks([row('gap', 'approval', { what: 'command', detail: first + gap + rest })])).toMatchObject([{ detail }]);
});

it('lets no words of a session turn around, and gives it back its own', async () => {
  const turned = (words: string) => `\u202e${words}`;
  const question = {
    id: turned('q'),
    header: turned('Files'),
    question: turned('Which?'),
    options: [{ label: turned('All'), description: turned('Of them') }, { label: 'None' }],
  };
  const about = { session: turned('Mend'), project: turned('Garden'), computer: turned('Mac'), error: turned('No.') };
  const [ask] = readAsks([row('turned question', 'question', { questions: [question] }, about)]);
  const { id, ...shown } = (ask as QuestionAsk).questions[0]!;
  expect([ask!.session, ask!.computer, ask!.error]).toEqual(['\ufffdGarden · \ufffdMend', '\ufffdMac', '\ufffdNo.']);
  expect([shown.header, shown.question]).toEqual(['\ufffdFiles', '\ufffdWhich?']);
  expect(shown.options).toMatchObject([{ label: '\ufffdAll', description: '\ufffdOf them' }, { label: 'None' }]);

  const mutation = vi.fn(async () => null);
  await answerCodeAsk({ mutation } as never, null, ask!, { kind: 'question', answers: [{ id, selected: ['\ufffdAll', 'None'] }] });
  const answers = [{ id: turned('q'), selected: [turned('All'), 'None'] }];
  expect(mutation).toHaveBeenCalledWith(expect.anything(), { askId: ask!.id, answer: { kind: 'question', answers }, read: expect.anything() }, {});
});

it('follows an answer until the computer has it', () => {
  const see = (flight: AskFlight, sending: boolean, error?: string) => inViewOf(flight, { sending, error });
  const pressed: AskFlight = { stage: 'pressed', failures: 0 };
  expect(afterSending(pressed, false)).toEqual(AT_REST);
  const sent = afterSending(see(pressed, false, 'The old error'), true);
  expect(sent.stage).toBe('sent');
  expect(see(sent, false)).toBe(sent);
  const sending = see(sent, true);
  expect(afterSending(sending, true)).toBe(sending);
  expect(see(sending, false, 'No.')).toEqual({ stage: 'idle', failures: 1 });
  // Answered on another phone: nothing can be pressed here meanwhile.
  expect(see(AT_REST, true).stage).toBe('sending');
});

it('lets the last four asks that went fold away, until they come back', () => {
  const asks = ['1', '2', '3', '4', '5', '6'].map((id) => ({ id, kind: id === '6' ? 'question' : 'approval' }) as CodeAsk);
  const ids = (list: readonly CodeAsk[]) => list.map(({ id }) => id).join('');
  const all = nextShown({ of: [], current: [], leaving: [] }, asks);
  const none = nextShown(all, []);
  expect([ids(all.current), ids(none.leaving)]).toEqual(['12345', '2345']);
  const back = nextShown(none, asks.slice(2, 3));
  expect([ids(back.current), ids(back.leaving)]).toEqual(['3', '245']);
});

it('leaves the person at the question that they are answering', () => {
  const asks = (isFirstSent: boolean) => [
    { id: '0', kind: 'approval' } as CodeAsk,
    { id: '1', kind: 'question', sending: isFirstSent } as CodeAsk,
    { id: '2', kind: 'question', sending: false } as CodeAsk,
  ];
  const first = questionToShow(asks(false), undefined)?.id;
  const second = questionToShow(asks(true), first)?.id;
  // The computer didn't take the first answer.
  expect([first, second, questionToShow(asks(false), second)?.id]).toEqual(['1', '2', '2']);
  expect(questionToShow(asks(true).slice(0, 2), second)).toBeUndefined();
});
