import type { MutationContext } from '../backend/functions';
import { newId, table, type Reader, type Writer } from '../backend/tables';
import { documents, pages } from './artifacts';
import type { Step } from './reply';
import { isLive, messages, type Message, type Phase } from './rows';

/** A document or a page that a reply made. */
type Thing = { documentId: string } | { htmlId: string };

type How = 'written' | 'edited' | 'rewritten' | 'restored';

type Version = {
  id: string;
  /** Of the document or page. */
  thing: string;
  number: number;
  by: 'user' | 'assistant';
  how: How;
  restoredFrom?: number;
  createdAt: number;
  title: string;
  content: string;
};

export const versions = table<Version>('versions');

/** What a person types within this time is one version, unless someone else writes in between. */
const ONE_SITTING = 10 * 60_000;
const LINE_TAKES = 40;

type Titled = { id: string; title: string; content: string; version: number };

const rowOf = (db: Reader, thing: Thing): Titled | undefined =>
  'documentId' in thing ? db.get(documents, thing.documentId) : db.get(pages, thing.htmlId);

export const idOf = (thing: Thing) => ('documentId' in thing ? thing.documentId : thing.htmlId);

function change({ db }: MutationContext, thing: Thing, fields: Partial<Titled>) {
  const changed = { ...fields, updatedAt: Date.now() };
  if ('documentId' in thing) db.change(documents, thing.documentId, changed);
  else db.change(pages, thing.htmlId, changed);
}

/** Writes a new text and keeps the old one. */
export function revise(ctx: MutationContext, thing: Thing, content: string, about: Pick<Version, 'by' | 'how' | 'restoredFrom'> & { title?: string }): void {
  const row = rowOf(ctx.db, thing);
  if (!row) throw new Error('documentId' in thing ? 'Document not found' : 'Page not found');
  if (row.content === content && about.how !== 'restored') return;
  const now = Date.now();
  const kept = ctx.db.find(versions, { thing: row.id });
  const last = kept.at(-1) ?? ctx.db.add(versions, { thing: row.id, number: row.version, by: 'assistant', how: 'written', createdAt: now, title: row.title, content: row.content });
  const title = about.title ?? row.title;
  if (about.by === 'user' && about.how === 'edited' && last.by === 'user' && last.how === 'edited' && now - last.createdAt < ONE_SITTING) {
    ctx.db.change(versions, last.id, { content });
    change(ctx, thing, { content });
    return;
  }
  const number = last.number + 1;
  ctx.db.add(versions, { ...about, thing: row.id, number, createdAt: now, title, content });
  change(ctx, thing, { title, content, version: number });
}

/** Removes the documents and pages that were made in a thread. */
export function removeMade(db: Writer, threadId: string): void {
  for (const made of [documents, pages] as (typeof documents)[]) {
    for (const { id } of db.find(made, { threadId })) {
      for (const version of db.find(versions, { thing: id })) db.remove(versions, version.id);
      db.remove(made, id);
    }
  }
}

/** The last lines of a text, as far as it is written, and how many it has. */
export function tailOf(row: { content: string } | undefined, most: number) {
  if (!row) return null;
  const lines = row.content === '' ? [] : row.content.split('\n');
  return { total: lines.length, lines: lines.slice(Math.max(0, lines.length - most)) };
}

/** Lets a text grow line by line for as long as its step takes, or until the reply is stopped. */
function grow(ctx: MutationContext, thing: Thing, content: string, takes: number, reply: Message): void {
  const lines = content.split('\n');
  const waits = Math.max(takes / (lines.length + 1), LINE_TAKES);
  const write = (later: MutationContext, spent: number) => {
    const count = Math.floor((lines.length * spent) / takes);
    // On a busy machine the last lines may be due only after the step has ended, with the whole text and its first version.
    const isWritten = later.db.find(versions, { thing: idOf(thing) }).length > 0;
    if (isWritten || count >= lines.length || !isLive(later.db.get(messages, reply.id))) return;
    change(later, thing, { content: lines.slice(0, count).join('\n') });
    later.after(waits, (next) => write(next, spent + waits));
  };
  ctx.after(waits, (next) => write(next, waits));
}

type Written = { title: string; content: string; takes?: number };
type DocumentWritten = Written & { format?: 'markdown' | 'code'; language?: string; fileName?: string };
type PageWritten = Written & { kind?: 'inline' | 'full'; runtime?: 'react' };

const thingIn = ({ documentId, htmlId }: Phase): Thing => (documentId === undefined ? { htmlId: String(htmlId) } : { documentId: String(documentId) });

/** A step that writes something while one looks on. */
function writes(kind: 'document' | 'html', about: object, { title, content, takes = 4000 }: Written, add: (ctx: MutationContext, made: { createdAt: number; threadId: string }) => Thing): Step {
  return {
    step: { kind, op: 'create', title, ...about },
    begins(ctx, reply) {
      const thing = add(ctx, { createdAt: Date.now(), threadId: reply.threadId });
      grow(ctx, thing, content, takes, reply);
      return thing;
    },
    takes,
    done(ctx, begun) {
      const thing = thingIn(begun);
      change(ctx, thing, { content });
      ctx.db.add(versions, { thing: idOf(thing), number: 1, by: 'assistant', how: 'written', createdAt: Date.now(), title, content });
      return { ok: true };
    },
  };
}

export const writesDocument = ({ title, content, takes, format = 'markdown', language, fileName }: DocumentWritten): Step =>
  writes('document', {}, { title: fileName ?? title, content, takes }, ({ db }, made) => {
    const { id } = db.add(documents, { ...made, title, content: '', format, language, fileName, shortId: newId().slice(0, 8), version: 1 });
    return { documentId: id };
  });

export const writesPage = ({ title, content, takes, kind = 'inline', runtime }: PageWritten): Step =>
  writes('html', { mode: kind }, { title, content, takes }, ({ db }, made) => {
    const { id } = db.add(pages, { ...made, title, content: '', kind, runtime, shortId: newId().slice(0, 8), version: 1 });
    return { htmlId: id };
  });

/** A step that changes what the reply made last. */
export const editsLast = (kind: 'document' | 'html', editCount: number, edit: (content: string) => string, takes = 2500): Step => ({
  step: { kind, op: 'edit', editCount },
  begins({ db }, { phases = [] }) {
    const last = phases.findLast((phase) => phase.kind === kind);
    const thing = thingIn(last ?? { kind });
    return { ...thing, title: rowOf(db, thing)?.title };
  },
  takes,
  done(ctx, begun) {
    const thing = thingIn(begun);
    revise(ctx, thing, edit(rowOf(ctx.db, thing)?.content ?? ''), { by: 'assistant', how: 'edited' });
    return { ok: true };
  },
});
