import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { compact, record, text } from '@/foundation/readers';
import { agreedWords } from '@/foundation/written-order';
import { each, isWebAddress, marked } from '@/message/readers/tolerant';

import { sessionLinkOf } from '../sessions/code-session';
import { sessionLabel } from '../sessions/session-label';

interface Common {
  taskId: string;
  /** Answers go to it. */
  id: string;
  /** Names the ask itself: a sealed answer opens for no other. */
  ask: string;
  /** What the session is called. */
  session: string;
  /** The name of its computer. */
  computer: string;
  /** An answer is being handed over. */
  sending: boolean;
  /** It can be answered in the coding tool only. */
  external?: true;
  /** Opens the session in the coding tool. */
  sessionUrl?: string;
  /** Why the last answer didn't reach the session. */
  error?: string;
}

interface CodeOption {
  label: string;
  description?: string;
  /** What the session calls it, if that can't be shown as it is. */
  written?: string;
}

export interface CodeQuestion {
  id: string;
  header?: string;
  question: string;
  options: readonly CodeOption[];
  multiSelect: boolean;
}

export interface QuestionAsk extends Common {
  kind: 'question';
  questions: readonly CodeQuestion[];
}

export interface ApprovalAsk extends Common {
  kind: 'approval';
  /** "command", "file-read", "file-change" or something else that an app wants. */
  what: string;
  detail?: string;
  reason?: string;
  app?: string;
}

export interface SecretAsk extends Common {
  kind: 'secret';
  label: string;
  reason?: string;
  /** Where the person can get it. */
  url?: string;
  /** What the session will fill in. */
  fields?: readonly { name: string; label: string; shown: boolean }[];
  /** The public key of the computer, to seal the answer for. */
  key: string;
}

/** What a code session wants from the person before it can go on. */
export type CodeAsk = QuestionAsk | ApprovalAsk | SecretAsk;

/** All that a person goes by when they answer. Its row may ask something else by then. */
export const wordsOf = ({ sending: _, error: __, ...asked }: CodeAsk): string => JSON.stringify(asked);

type Fields = Readonly<Record<string, unknown>>;

/** Words that the person is shown. What only the session reads is a `text`. */
const words = (value: unknown) => agreedWords(text(value));

function toAsk(row: Fields): CodeAsk | null {
  const body = bodyOf(row.body);
  const [id, ask, taskId] = [text(row.id), text(row.ask), text(row.taskId)];
  if (!body || !id || !ask || !taskId) return null;
  const common: Common = compact({
    taskId,
    id,
    ask,
    session: sessionLabel({ title: words(row.session) ?? '', project: words(row.project) }),
    computer: words(row.computer) ?? '',
    sending: row.sending === true,
    external: marked(body.external),
    sessionUrl: sessionLinkOf(row.sessionUrl),
    error: words(row.error),
  });
  switch (row.kind) {
    case 'question': {
      const questions = each(body.questions, toQuestion);
      return questions ? { ...common, kind: 'question', questions } : null;
    }
    case 'approval': {
      const { what, detail, reason, app } = body;
      const said = compact({ detail: words(detail), reason: words(reason), app: words(app) });
      return { ...common, kind: 'approval', what: text(what) ?? 'permission', ...said };
    }
    case 'secret': {
      const [label, key] = [words(body.label), text(row.key)];
      if (!label || !key) return null;
      const url = isWebAddress(body.url) ? body.url : undefined;
      const about = compact({ reason: words(body.reason), url, fields: each(body.fields, toField) });
      return { ...common, kind: 'secret', label, key, ...about };
    }
    default:
      return null;
  }
}

function bodyOf(body: unknown): Fields | null {
  try {
    return record(JSON.parse(String(body)));
  } catch {
    return null;
  }
}

function toQuestion(raw: unknown): CodeQuestion | undefined {
  const fields = record(raw);
  const [id, question] = [text(fields?.id), words(fields?.question)];
  if (!fields || !id || !question) return undefined;
  const options = each(fields.options, toOption) ?? [];
  return compact({ id, header: words(fields.header), question, options, multiSelect: fields.multiSelect === true });
}

function toOption(raw: unknown): CodeOption | undefined {
  const fields = record(raw);
  const [label, written] = [words(fields?.label), text(fields?.label)];
  if (!label) return undefined;
  return compact({ label, description: words(fields?.description), written: written === label ? undefined : written });
}

function toField(raw: unknown) {
  const fields = record(raw);
  const [name, label] = [text(fields?.name), words(fields?.label)];
  return name && label ? { name, label, shown: fields?.shown === true } : undefined;
}

const KEPT = 48;

/** Asks by the ids of their rows, each with the row that it was read from. */
const kept = new Map<string, { written: string; ask: CodeAsk | null }>();
forgetOnSignOut('what code sessions ask', () => kept.clear());

const NONE: readonly CodeAsk[] = [];

/** The asks that can be read. One whose row hasn't changed is the same object as before. */
export function readAsks(rows: unknown): readonly CodeAsk[] {
  const asks = each(rows, (raw) => {
    const row = record(raw);
    const id = text(row?.id);
    if (!row || id === undefined) return undefined;
    const written = JSON.stringify(row);
    const known = kept.get(id);
    if (known?.written === written) return known.ask ?? undefined;
    const ask = toAsk(row);
    kept.delete(id);
    kept.set(id, { written, ask });
    dropOldest(kept, KEPT);
    return ask ?? undefined;
  });
  return asks ?? NONE;
}
