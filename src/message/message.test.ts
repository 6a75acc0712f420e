/*
 * Follows a server row on its way to the message that is drawn. `reply` builds an assistant row
 * and `phasesOf` sends it through `toChatMessage`, so the steps are checked as `toPhases` leaves
 * them for a live or an ended reply. The later tests cover attachments, hidden rows and
 * `reconcileMessage`, where `toBe` matters: equal parts must be the very same objects, not just
 * look alike.
 */
import { expect, it } from 'vitest';

import {
  isLiveRow,
  reconcileMessage,
  shownRows,
  toChatMessage,
  type AssistantMessage,
  type ChatMessage,
} from './message';
import type { ServerRow } from './server-row';

/**
 * Without a status the row does not count as live, so its pending steps are settled as those of an
 * ended reply that was cut.
 */
const reply = (fields: Partial<ServerRow> = {}): ServerRow => ({
  id: 'a',
  role: 'assistant',
  content: 'Hi',
  createdAt: 1,
  ...fields,
});
/**
 * The id is the same for each file, which is why a preview below reads "local f".
 */
const file = (type: string, url?: string) => ({ id: 'f', name: 'f', size: 1, type, url });
const phasesOf = (fields: Partial<ServerRow>) =>
  (toChatMessage(reply(fields), { paints: (key) => key === 'lab/brush' }) as AssistantMessage).phases;

// The row still carries "Hi" and both kinds of sizes, and none of them may reach the message.
it('shows nothing of a sealed message', () => {
  const pictureSizes = [{ url: 'https://a.b', width: 1, height: 1 }];
  const cardSizes = [{ kind: 'diagram', key: 'k', width: 1, height: 1 }];
  expect(toChatMessage(reply({ sealed: true, pictureSizes, cardSizes }))).toEqual({
    id: 'a',
    role: 'assistant',
    content: '',
    createdAt: 1,
    sealed: true,
    phases: [],
  });
});

// Of the four steps, the search and the html have no id of something made and go. The image stays
// pending because it has a prompt, and the document stays because it has an id, but loses
// `pending`. That moves the document from position 2 to 1.
it('once a reply has ended, drops what was under way and can no longer come', () => {
  const phases = [
    { kind: 'search', pending: true },
    { kind: 'image', prompt: 'a cat', pending: true },
    { kind: 'document', documentId: 'd', pending: true },
    { kind: 'html', pending: true },
  ];
  expect(phasesOf({ status: 'streaming', phases })).toHaveLength(4);
  expect(phasesOf({ status: 'complete', phases })).toMatchObject([
    { kind: 'image', pending: true },
    { kind: 'document' },
  ]);
  // An ended status other than "complete" marks what was made as cut.
  expect(phasesOf({ status: 'stopped', phases })[1]).toMatchObject({ kind: 'document', cut: true });
  expect(phasesOf({ status: 'complete', phases })[1]).not.toHaveProperty('pending');
});

it('points a plan’s steps at the phases that are left', () => {
  // `from` counts positions in the row, where two unknown steps are dropped. The steps shown
  // before each position are 0, 0, 1, 1, so 3 becomes 1. Position 10 lies past the row and becomes
  // 2, the number of phases shown.
  const plan = { kind: 'plan', steps: [{ title: 'x', from: 3 }, { title: 'y', from: 10 }, { title: 'z' }] };
  const phases = [{ kind: 'gone' }, plan, { kind: 'gone' }, { kind: 'thought' }];
  expect(phasesOf({ phases })[0]).toMatchObject({ steps: [{ from: 1 }, { from: 2 }, { title: 'z' }] });
});

// Pending pictures need a live status as well as a painting model, so the same model adds nothing
// once the reply is complete. Attachment types match in any case.
it.each<[string, Partial<ServerRow>, object[]]>([
  [
    'painted pictures',
    { status: 'complete', attachments: [file('IMAGE/png', 'u1'), file('text/plain', 'u2')] },
    [{ kind: 'image', images: ['u1'] }],
  ],
  ['a picture being painted', { status: 'thinking', model: 'Image' }, [{ kind: 'image', pending: true }]],
  ['a catalog model that paints', { status: 'thinking', model: 'lab/brush' }, [{ kind: 'image', pending: true }]],
  ['a picture that never came', { status: 'complete', model: 'Image' }, []],
])('adds %s', (_, fields, phases) => {
  expect(phasesOf(fields)).toEqual(phases);
});

it('shows the sent picture itself, but of other files the stored one', () => {
  const sent = (type: string) => {
    // Sizes are looked up by the stored address even when the local preview is shown, so the
    // picture keeps 30 by 20.
    const pictureSizes = [{ url: 'stored', width: 30, height: 20 }];
    const row: ServerRow = { ...reply({ pictureSizes }), role: 'user', attachments: [file(type, 'stored')] };
    const message = toChatMessage(row, { previewOf: (id) => `local ${id}` });
    return message.role === 'user' ? message.attachments?.[0] : undefined;
  };
  expect(sent('image/png')).toMatchObject({ url: 'local f', width: 30, height: 20 });
  expect(['Video/mp4', 'text/csv'].map((type) => sent(type)?.url)).toEqual(['stored', 'stored']);
});

it('tells live rows and hides what the app said', () => {
  expect(
    ['thinking', 'complete', 'queued', undefined].map((status) => isLiveRow({ role: 'assistant', status })),
  ).toEqual([true, false, false, false]);
  // `auto` hides user rows only.
  const rows = [reply(), { ...reply({ auto: true }), role: 'user' } as ServerRow];
  expect(shownRows(rows)).toEqual([rows[0]]);
  expect(shownRows([rows[0]!]).length).toBe(1);
  const plain = [rows[0]!];
  // With nothing to hide, the same array comes back and not an equal copy.
  expect(shownRows(plain)).toBe(plain);
});

it('keeps every part of a message that did not change', () => {
  // Each call builds new objects, so any identity found below comes from reconciling.
  const row = (content: string, more: object[] = []) =>
    toChatMessage(
      reply({
        content,
        status: 'streaming',
        phases: [{ kind: 'thought', text: 'x' }, ...more],
        cardSizes: [{ kind: 'visual', key: 'k', width: 1, height: 1 }],
      }),
    );
  const first = row('a') as AssistantMessage;
  expect(reconcileMessage(first, row('a'))).toBe(first);
  const grown = reconcileMessage(first, row('ab')) as AssistantMessage;
  expect(grown.content).toBe('ab');
  expect(grown.phases).toBe(first.phases);
  expect(grown.cards).toBe(first.cards);
  // The list has grown and must be new, yet its first step is still the old object.
  const longer = reconcileMessage(grown, row('ab', [{ kind: 'work' }])) as AssistantMessage;
  expect(longer.phases).toHaveLength(2);
  expect(longer.phases[0]).toBe(first.phases[0]);
  const other: ChatMessage = { id: 'u', role: 'user', content: '', createdAt: 1 };
  expect(reconcileMessage(first, other)).toBe(other);
});
