import { threadApi } from '@/foundation/backend/thread-api';
import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { appState } from '@/platform/app-state';

/** Newly measured sizes go to the backend in batches. Nobody waits for them, and no failure here is worth a word. */

/** How long the reports of a thread gather. */
const FLUSH_MS = 1500;
/** Most sizes that the backend takes in one call. */
const REPORT_LIMIT = 32;
const MOST_SEEN = 600;

export interface PictureReport {
  messageId: string;
  url: string;
  width: number;
  height: number;
}

export interface CardReport {
  messageId: string;
  kind: 'visual' | 'diagram';
  key: string;
  width: number;
  height: number;
}

interface Reports {
  pictures: PictureReport[];
  cards: CardReport[];
}
type Kind = keyof Reports;

/** Calls a backend mutation. */
export type SendSizes = (
  mutation: (typeof threadApi.measured)[Kind],
  args: { threadId: string; sizes: Reports[Kind] },
) => Promise<unknown>;

interface Batch extends Reports {
  send: SendSizes;
  timer: ReturnType<typeof setTimeout>;
}

const pending = new Map<string, Batch>();
/** What was reported in this run, oldest first. */
const seen = new Set<string>();
/** Set once the backend turns out to lack the function: nothing of that kind is sent again. */
const missing: Record<Kind, boolean> = { pictures: false, cards: false };

/** A picture is reported once for each message that shows it. A reply that is written anew has lost its sizes. */
export function reportPicture(send: SendSizes, threadId: string, report: PictureReport, edition = report.messageId) {
  if (missing.pictures || !isNew([edition, report.url])) return;
  batchOf(send, threadId).pictures.push(report);
}

/** A diagram is reported once for each message, a visual page once for each size it takes. */
export function reportCard(send: SendSizes, threadId: string, report: CardReport, edition = report.messageId) {
  const { kind, key, width, height } = report;
  if (missing.cards || !isNew([edition, kind, key, ...(kind === 'visual' ? [width, height] : [])])) return;
  batchOf(send, threadId).cards.push(report);
}

function isNew(parts: (string | number)[]) {
  const identity = JSON.stringify(parts);
  if (seen.has(identity)) return false;
  seen.add(identity);
  dropOldest(seen, MOST_SEEN);
  return true;
}

function batchOf(send: SendSizes, threadId: string) {
  let batch = pending.get(threadId);
  if (!batch) {
    batch = { send, pictures: [], cards: [], timer: setTimeout(() => void flush(threadId), FLUSH_MS) };
    pending.set(threadId, batch);
  }
  return batch;
}

/** Sends what has gathered for a thread now. */
export async function flush(threadId: string): Promise<void> {
  const batch = pending.get(threadId);
  if (!batch) return;
  clearTimeout(batch.timer);
  pending.delete(threadId);
  await Promise.all([sendAll('pictures', threadId, batch), sendAll('cards', threadId, batch)]);
}

async function sendAll(kind: Kind, threadId: string, batch: Batch) {
  const reports = batch[kind];
  try {
    for (let start = 0; start < reports.length && !missing[kind]; start += REPORT_LIMIT)
      await batch.send(threadApi.measured[kind], { threadId, sizes: reports.slice(start, start + REPORT_LIMIT) });
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error);
    if (/could not find public function/i.test(message)) missing[kind] = true;
  }
}

// The page or the app may be gone before the reports have gathered, and the thread would grow again when it is opened.
appState.subscribe((state) => {
  if (state !== 'active') for (const threadId of [...pending.keys()]) void flush(threadId);
});

forgetOnSignOut('measured sizes', () => {
  for (const { timer } of pending.values()) clearTimeout(timer);
  pending.clear();
  seen.clear();
});
