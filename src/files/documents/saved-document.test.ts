import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { begunWords } from '@/app-state/begun-words';
import { followTyping, saveNow, typeOver } from '@/app-state/save-as-typed';
import { api } from '@/foundation/backend/api';
import { connectionOf, holdToLine, upToDate } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { forgetUser, noteDataOwner } from '@/foundation/forget-user';
import { showAlert } from '@/platform/alert';
import '@/thread-data/plain-calls';

import { startTestBackend } from '../../../service/backend/testing';
import { backstage, functionsOf } from '../../../service/backend/functions';
import { documents } from '../../../service/chat/artifacts';
import { functions } from '../../../service/functions';
import { lockElsewhere } from '../../../tests/lock-elsewhere';
import { documentPlace } from './saved-document';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

const OVER = 'tea\n\nmilk';

const make = backstage({}, ({ db }) => {
  const { id } = db.add(documents, { createdAt: 0, threadId, title: 'Tea', content: OVER, format: 'markdown', shortId: 'tea', version: 1 });
  return id;
});

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
let threadId: string;
let documentId: string;
let stop = () => {};

const as = { account: 'ana', origin: '' };
/** What another device does. */
const elsewhere = (content: string) => service.backend.mutation('documents:updateDocumentContent', { documentId, content }, as);
const stored = async () => ((await client.query(threadApi.documents.getDocument, { documentId })) as { content: string } | null)?.content;
const place = () => documentPlace(documentId, threadId);
const type = (text: string, over = OVER) => typeOver(place(), text, { text: over, over });

beforeEach(async () => {
  service = await startTestBackend(new Map([...functions, ...functionsOf({ test: { make } })]));
  service.backend.backstage('threads.demo', {}, as);
  client = holdToLine(service.reactClient('ana'));
  await upToDate(client);
  noteDataOwner('ana');
  const list = (await client.query(api.threads.listForCurrentUser, {})) as { id: string; title: string }[];
  threadId = list.find(({ title }) => title === 'What grows in the shade')!.id;
  documentId = (service.backend.backstage('test.make', {}, as) as { value: string }).value;
  stop = followTyping(client);
});
afterEach(async () => {
  stop();
  forgetUser();
  vi.mocked(showAlert).mockClear();
  await service.close();
});

/** The same, under the next save. */
async function loseSave() {
  service.backend.switches.setTrap({ kind: 'cut', call: 'documents.updateDocumentContent', when: 'before' });
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  await vi.waitFor(() => expect(connectionOf(client)).toBe('lost'));
  return () => {
    refuse.mockRestore();
    window.dispatchEvent(new Event('online'));
  };
}

async function versions() {
  const all = (await client.query(threadApi.versions.list, { thing: { documentId } })) as { id: string }[];
  return Promise.all(all.map(({ id }) => client.query(threadApi.versions.get, { versionId: id })));
}

async function goOffline() {
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(connectionOf(client)).toBe('lost'));
  return () => {
    refuse.mockRestore();
    window.dispatchEvent(new Event('online'));
  };
}

/** Another device locks the thread right after the phone has looked at the document. */
function lockAfterLook() {
  const query = client.query.bind(client) as (...call: unknown[]) => Promise<unknown>;
  let isLocked = false;
  vi.spyOn(client, 'query').mockImplementation((async (...call: unknown[]) => {
    const answer = await query(...call);
    if (call[0] === threadApi.documents.getDocument && !isLocked) lockElsewhere(service.backend, threadId);
    isLocked ||= call[0] === threadApi.documents.getDocument;
    return answer;
  }) as never);
}

it.each(['while there was no line', 'in the last moment'])('lets nothing out when another device has locked the thread %s, and brings it to the message field there', async (when) => {
  const heard = vi.spyOn(service.backend, 'mutation');
  const isLate = when === 'in the last moment';
  if (isLate) lockAfterLook();
  const back = isLate ? () => {} : await goOffline();
  type('green tea\n\nmilk');
  saveNow(place().at);
  if (!isLate) lockElsewhere(service.backend, threadId);
  back();
  await vi.waitFor(() => expect(begunWords.get().get(`message ${threadId}`)).toMatchObject({ text: 'green tea', threadId }), 10_000);
  expect(begunWords.get().has(place().at)).toBe(false);
  expect(JSON.stringify(heard.mock.calls)).not.toContain('green tea');
  expect(begunWords.get().get(`message ${threadId}`)?.more?.why).toMatch('This document is gone');
});

it.each([
  ['while there was no line', goOffline],
  ['since a save lost its line', loseSave],
])('keeps what another device has written in the same block %s as a version, and nothing else', async (_, lose) => {
  const before = 'tea, hot\n\nmilk';
  elsewhere(before);
  const losing = lose();
  if (lose === goOffline) await losing;
  type('green tea\n\nmilk', before);
  saveNow(place().at);
  const back = await losing;
  elsewhere('black tea\n\noat milk');
  back();
  await vi.waitFor(async () => expect(await stored()).toBe('green tea\n\noat milk'), 10_000);
  expect(await versions()).toContainEqual(expect.objectContaining({ number: 2, content: 'black tea\n\noat milk' }));
  await vi.waitFor(() => expect(showAlert).toHaveBeenCalledWith('Changed elsewhere, too', expect.stringContaining('“Tea” was also changed in another place. That text is kept as version 2')));
});

it('tells its writer, too, where a text is kept that another device has set aside', async () => {
  type('green tea\n\nmilk');
  saveNow(place().at);
  await vi.waitFor(async () => expect(await stored()).toBe('green tea\n\nmilk'), 5000);
  const [newest] = (await client.query(threadApi.versions.list, { thing: { documentId } })) as { id: string }[];
  service.backend.mutation('versions/history:restore', { versionId: newest!.id }, as);
  elsewhere('black tea\n\nmilk');
  const told = expect.stringContaining('“Tea” was also changed in another place. What you wrote is kept as version');
  await vi.waitFor(() => expect(showAlert).toHaveBeenCalledWith('Changed elsewhere, too', told), 8000);
  expect(await stored()).toBe('black tea\n\nmilk');
}, 15_000);
