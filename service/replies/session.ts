/*
 * Sample replies that start code sessions, from a single one that asks for everything to twenty at
 * once. A session is a plan: a list of moves that do some work, ask the person something or end
 * the session. The helpers at the top build the asking moves, and their then functions turn an
 * answer into the line that says what happened next. A plan only becomes a session when starts has
 * wrapped it in a part and that part begins.
 */
import { startSession, type Answer, type Move, type SessionPlan, type Wanted } from '../chat/code-sessions';
import type { Part, Reply } from '../chat/reply';
import { PLACE } from '../computer/pull/pull';

/**
 * Every decision on an approval except decline counts as a yes, and an answer of another kind
 * counts as a no.
 */
const allows = (answer: Answer) => answer.kind === 'approval' && answer.decision !== 'decline';

/** Asks for a permission of a kind. */
const permission = (what: string, detail: string, words: { done: string; not: string }, more: object = {}): Move => ({
  asks: { kind: 'approval', body: { what, detail, ...more }, then: (answer) => (allows(answer) ? words.done : words.not) },
});

/** Asks for something private. */
const privately = (body: object): Move => {
  // The body goes through untouched, so a caller may ask for one value by its label or for several
  // with fields, as the plans below do.
  const wanted: Wanted = {
    kind: 'secret',
    body,
    // Only the kind of the answer is looked at; the secret itself does not get into the text.
    then: (answer) => (answer.kind === 'secret' ? 'Signed in with what you typed' : 'Went on without signing in'),
  };
  return { asks: wanted };
};

const question: Move = {
  asks: {
    kind: 'question',
    body: {
      questions: [
        {
          id: 'style',
          header: 'Look',
          question: 'How shall the ferry times look?',
          options: [{ label: 'As a table', description: 'One row for each ferry' }, { label: 'As a list' }],
          multiSelect: false,
        },
      ],
    },
    // Takes the first chosen option, else the typed text of the first answer. The || also catches
    // an empty text and an answer of another kind: choosing "As a list" gives Went on with “As a
    // list”, and an empty answer gives “my own taste”.
    then: (answer) => `Went on with “${(answer.kind === 'question' && (answer.answers[0]?.selected?.[0] ?? answer.answers[0]?.text)) || 'my own taste'}”`,
  },
};

/**
 * The moves tell one story in order, so the words of a refusal must still fit the moves after it.
 * Here a refused install is followed by the edit all the same.
 */
const PLAN: SessionPlan = {
  title: 'Show the ferry times',
  projectId: 'ferry',
  waitsForStart: true,
  moves: [
    { does: 'Running git status', commands: 1 },
    permission('command', 'npm install --save date-fns && npm test', { done: 'Running npm test', not: 'Went on without date-fns' }, { reason: 'The times need a calendar.' }),
    { does: 'Edited timetable.ts', files: 2 },
    permission('command', 'rm -rf ./node_modules/.cache', { done: 'Cleared the cache', not: 'Left the cache alone' }),
    question,
    privately({ label: 'Token of the harbour', reason: 'The harbour tells its times only to those who have one.', url: 'https://harbour-ferries.example/tokens' }),
    { does: 'Running gh pr create --fill', commands: 1 },
    { ends: 'finished', pulls: [{ ...PLACE, computerId: 'studio', state: 'open' }], report: 'The board shows the ferry times now. There is a pull request for you to look at.' },
  ],
};

/**
 * The title of the plan is also the title of the step, so the card and the session carry the same
 * name.
 */
const starts = (plan: SessionPlan): Part => ({
  step: { kind: 'code', title: plan.title, device: 'Studio Mac' },
  // Runs once the part begins, not when the module loads. The id of the new session goes back as
  // taskId, which ties the step to it. The step has no waitsFor, so the reply itself does not wait
  // for the session's answers.
  begins: (ctx, { threadId }) => ({ taskId: startSession(ctx, threadId, plan).id }),
  takes: 300,
});

export const session: Reply = {
  about: 'A code session that waits for its start, asks for two permissions, a question and a secret, and then finishes',
  title: 'Ferry times on the Studio Mac',
  answers: 'Build the ferry times on my computer.',
  parts: ['I’ll have that built on your computer.\n\n', starts(PLAN), 'Start it when you like. I’ll tell you when it needs you.'],
};

/**
 * working(3) edits bed-1.ts, bed-2.ts and bed-3.ts. Each move takes 2500, so the 60 moves of the
 * first plan below add up to 150,000.
 */
const working = (count: number): Move[] => Array.from({ length: count }, (_, index) => ({ does: `Edited bed-${index + 1}.ts`, files: 1, takes: 2500 }));

/**
 * Each plan is there for one state or question: a long run, one that waits for its start, four
 * that ask (for a file change, an app, a file outside and a sign-in), a failure and a quick
 * finish.
 */
const SEVERAL: SessionPlan[] = [
  { title: 'Plant the beds', projectId: 'garden', moves: [...working(60), { ends: 'finished' }] },
  { title: 'Sort the tools', projectId: 'workshop', waitsForStart: true, moves: [...working(3), { ends: 'finished' }] },
  { title: 'Change the sign', projectId: 'workshop', moves: [permission('file-change', '/srv/workshop/sign.md', { done: 'Changed the sign', not: 'Left the sign' }), { ends: 'finished' }] },
  { title: 'Ask the weather station', projectId: 'garden', moves: [permission('app', '', { done: 'Asked it', not: 'Did not ask' }, { app: 'Weather station', reason: 'To know when it rains.' }), { ends: 'finished' }] },
  { title: 'Publish the plan', projectId: 'garden', moves: [permission('file-read', '~/.ssh/id_ed25519', { done: 'Read it', not: 'Left it' }, { external: true }), { ends: 'finished' }] },
  {
    title: 'Sign in to the shop',
    projectId: 'workshop',
    moves: [privately({ label: 'Sign in to the tool shop', fields: [{ name: 'user', label: 'Name', shown: true }, { name: 'pass', label: 'Password', shown: false }] }), { ends: 'finished' }],
  },
  { title: 'Mend the pump', projectId: 'garden', moves: [{ does: 'Running npm test', commands: 1 }, { ends: 'failed', error: 'The pump has no tests.' }] },
  { title: 'Water the seedlings', projectId: 'garden', moves: [{ does: 'Edited water.ts', files: 3, commands: 2 }, { ends: 'finished' }] },
];

/**
 * Each plan becomes a part of its own, and the parts follow each other with no text between them.
 */
export const sessions: Reply = {
  about: 'Several code sessions at once, in every state and with every kind of question',
  title: 'Sessions on the Studio Mac',
  parts: ['Here is all that goes on.\n\n', ...SEVERAL.map(starts), 'Tap one to write to it.'],
};

/**
 * Makes twenty pairs of a session and a sentence, which flat() turns into 40 parts. The plans have
 * 600 moves and no move that ends them, so the sessions keep running while something is measured.
 */
const TWENTY = Array.from({ length: 20 }, (_, index): Part[] => [starts({ title: `Bed ${index + 1}`, projectId: 'garden', moves: working(600) }), `That was bed ${index + 1}.\n\n`]);

/** For measuring: twenty cards, each of its own, whose times run. */
export const manySessions: Reply = { about: 'Twenty code sessions that run, in one group', title: 'Twenty beds', parts: TWENTY.flat() };
