import { counted } from '@/foundation/counted';
import { compact, number, record, text } from '@/foundation/readers';
import { agreedWords } from '@/foundation/written-order';
import { each, oneOf } from '@/message/readers/tolerant';

const SESSION_STATES = ['asked', 'starting', 'working', 'waiting', 'finished', 'failed', 'stopped', 'declined'] as const;

/** "asked" waits for the person to start it, "waiting" for their answer; "declined" was never started. */
export type SessionState = (typeof SESSION_STATES)[number];

/** Coding work that the assistant has handed to one of the person's computers. Times are in milliseconds. */
export interface CodeSession {
  id: string;
  /** Opens it in the coding tool. */
  url?: string;
  /** Empty when it has none. */
  title: string;
  state: SessionState;
  computer: { name: string; platform: 'windows' | 'macos' | 'linux' } | null;
  computerId?: string;
  model?: string;
  /** The name of the project. */
  project?: string;
  projectId?: string;
  /** What it is doing, when there are no steps. */
  note?: string;
  steps?: readonly string[];
  work?: { files: number; commands: number };
  startedAt?: number;
  settledAt?: number;
  /** The coding tool's own id of it. */
  thread?: string;
  error?: string;
}

/** A session as far as it is known: undefined while it loads, null when it can't be followed. */
export type FollowedSession = CodeSession | null | undefined;

/** What a person goes by when they start a session: what it will do, where, and with which model. */
export const planOf = ({ title, computer, computerId, model, project, projectId }: CodeSession): string =>
  JSON.stringify([title, computer, computerId, model, project, projectId]);

const SESSION_LINK = 'dovracode://threads/';

export const sessionLinkOf = (value: unknown) => {
  const link = text(value);
  return link?.startsWith(SESSION_LINK) ? link : undefined;
};

const stateOf = oneOf(...SESSION_STATES);
const platformOf = oneOf('windows', 'macos', 'linux');

export function toSession(raw: unknown): CodeSession | null {
  const fields = record(raw);
  const id = text(fields?.id);
  const state = stateOf(fields?.state);
  if (!fields || id === undefined || state === undefined) return null;
  return compact({
    id,
    url: sessionLinkOf(fields.url),
    title: agreedWords(text(fields.title)) ?? '',
    state,
    computer: computerOf(record(fields.computer)),
    computerId: text(fields.computerId),
    model: text(fields.model),
    project: agreedWords(text(fields.project)),
    projectId: text(fields.projectId),
    note: text(fields.note),
    steps: each(fields.steps, text),
    work: workOf(record(fields.work)),
    startedAt: number(fields.startedAt),
    settledAt: number(fields.settledAt),
    thread: text(fields.session),
    error: text(fields.error),
  });
}

function computerOf(fields: Record<string, unknown> | null): CodeSession['computer'] {
  const name = text(fields?.name);
  const platform = platformOf(fields?.platform);
  return name && platform ? { name, platform } : null;
}

function workOf(fields: Record<string, unknown> | null): CodeSession['work'] {
  const files = number(fields?.files);
  const commands = number(fields?.commands);
  return files === undefined || commands === undefined ? undefined : { files, commands };
}

/** What a session has done, such as "Edited 3 files, ran 1 command". */
export function workWords(work: CodeSession['work']): string | undefined {
  if (!work) return undefined;
  const edited = work.files > 0 && `edited ${counted(work.files, 'file')}`;
  const ran = work.commands > 0 && `ran ${counted(work.commands, 'command')}`;
  const words = [edited, ran].filter(Boolean).join(', ');
  return words ? words.charAt(0).toUpperCase() + words.slice(1) : undefined;
}
