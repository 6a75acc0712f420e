import { record, text } from '@/foundation/readers';
import { readPullCard, type PullCard } from '@/message/pull-card';
import { prPlaceOf, type PullPlace } from '@/message/pull-place';

import type { ServerRow } from '@/message/server-row';

/**
 * When a code session ends, the app tells the model so, and the model's reply reports what the session did. The pull
 * requests that it opened then show as cards in that reply.
 */

/** Where a session ran. A card of one of its pull requests needs to know. */
interface Destination {
  session?: unknown;
  pulls?: unknown;
  computerId?: unknown;
  projectId?: unknown;
  title?: unknown;
}

interface Report {
  /** The id of the reply that reports. */
  row: string;
  session: string;
  urls: string[];
  destination?: Destination;
}

interface PullReports {
  reports: Report[];
  /** The code tasks that may tell a report's destination. */
  taskIds: string[];
  /** For each pull request, the last row that started a session and carries its card. */
  launches: ReadonlyMap<string, { row: string; pull: PullCard }>;
  /** For each code task, the last row that names it. */
  latest: ReadonlyMap<string, string>;
  /** For each pull request, the rows that carry its card. */
  attached: ReadonlyMap<string, ReadonlySet<string>>;
}

const MOST_LINKS = 6;

const SEGMENT = '[a-z0-9_.-]+';
const LINK = new RegExp(
  `https://(?:github\\.com/${SEGMENT}/${SEGMENT}/pull` +
    `|gitlab\\.com/${SEGMENT}(?:/${SEGMENT})+/-/merge_requests` +
    `|bitbucket\\.org/${SEGMENT}/${SEGMENT}/pull-requests` +
    `|codeberg\\.org/${SEGMENT}/${SEGMENT}/pulls)/[1-9]\\d*(?=/?(?:$|[\\s?#.,;:!)\\]>"'\`]))`,
  'gi',
);

/** How older versions of the app told the model of a session's end. */
const OLD_OPENING = 'This is Korvu, the app this chat runs in, not the user. The Korvu Code session ';
const OLD_SESSION = / Its session id is (\S+)\.$/;

const identityOf = ({ host, repository, number }: PullPlace) =>
  JSON.stringify([host, repository.toLowerCase(), number]);

const codePhasesOf = ({ role, phases }: ServerRow) =>
  role === 'assistant' && Array.isArray(phases) ? phases.map(toCodePhase).filter((phase) => phase !== undefined) : [];

function toCodePhase(phase: unknown) {
  const { kind, taskId, pull } = record(phase) ?? {};
  return kind === 'code'
    ? { taskId: typeof taskId === 'string' ? taskId : undefined, pull: readPullCard(pull) }
    : undefined;
}

/** The links to pull requests in a text, without repeats. */
export function reportedUrls(content: string): string[] {
  const urls = new Set<string>();
  for (const [link] of content.matchAll(LINK)) {
    if (!placeOf(link)) continue;
    urls.add(link);
    if (urls.size === MOST_LINKS) break;
  }
  return [...urls];
}

function placeOf(link: string): PullPlace | undefined {
  const place = prPlaceOf(link);
  const isSound = place && Number.isSafeInteger(place.number) && !/(^|\/)\.\.?(\/|$)/.test(place.repository);
  return isSound ? place : undefined;
}

export function pullReports(rows: readonly ServerRow[]): PullReports {
  const reports: Report[] = [];
  const launches = new Map<string, { row: string; pull: PullCard }>();
  const latest = new Map<string, string>();
  const attached = new Map<string, Set<string>>();

  rows.forEach((row, index) => {
    if (row.sealed) return;
    const phases = codePhasesOf(row);
    const isLaunch = phases.some(({ taskId }) => taskId);
    for (const { taskId, pull } of phases) {
      if (taskId !== undefined) latest.set(taskId, row.id);
      if (!pull) continue;
      const identity = identityOf(pull);
      attached.set(identity, (attached.get(identity) ?? new Set()).add(row.id));
      if (isLaunch) launches.set(identity, { row: row.id, pull });
    }
    const report = reportOf(row, rows[index + 1]);
    if (report) reports.push(report);
  });

  const mayLeadToCard = (url: string) => {
    const identity = identityOf(prPlaceOf(url)!);
    return !attached.has(identity) || launches.has(identity);
  };
  const needsTasks = reports.some(({ destination, urls }) => !destination && urls.some(mayLeadToCard));
  const taskIds = needsTasks ? [...latest.keys()] : [];
  return { reports, taskIds, launches, latest, attached };
}

/** What the reply after a session's end reports. */
function reportOf(row: ServerRow, reply: ServerRow | undefined): Report | undefined {
  if (row.role !== 'user' || !row.auto) return undefined;
  const destination = (record(row.codeResult) as Destination | null) ?? undefined;
  const session = text(destination?.session) ?? oldSessionOf(row.content);
  if (!session || !reply || reply.sealed || reply.role !== 'assistant' || reply.status !== 'complete') return undefined;
  const inReply = reportedUrls(reply.content);
  const urls = inReply.length > 0 ? inReply : reportedUrls(row.content);
  const hasPulls = Array.isArray(destination?.pulls) && destination.pulls.length > 0;
  return urls.length > 0 || hasPulls ? { row: reply.id, session, urls, destination } : undefined;
}

const oldSessionOf = (content: string) =>
  content.startsWith(OLD_OPENING) ? OLD_SESSION.exec(content.split('\n', 1)[0] ?? '')?.[1] : undefined;

/** Puts the reported pull requests into the rows that report them. `tasks` holds the code tasks asked for, by id. */
export function withReportedPulls(
  rows: readonly ServerRow[],
  { reports, launches, latest, attached }: PullReports,
  tasks: Readonly<Record<string, unknown>>,
): readonly ServerRow[] {
  if (reports.length === 0 && latest.size === 0) return rows;
  const shown = new Set(attached.keys());
  const added = new Map<string, PullCard[]>();
  /** For each pull request that moved, the row that it left. */
  const moved = new Map<string, string>();
  const add = (row: string, pull: PullCard) => added.set(row, [...(added.get(row) ?? []), pull]);

  for (const report of reports) {
    for (const card of cardsOf(report, tasks)) {
      const identity = identityOf(card);
      const launch = launches.get(identity);
      const isMove =
        launch &&
        launch.row !== report.row &&
        !moved.has(identity) &&
        launch.pull.computerId === card.computerId &&
        launch.pull.projectId === card.projectId;
      if (isMove) {
        moved.set(identity, launch.row);
        if (!attached.get(identity)?.has(report.row)) add(report.row, launch.pull);
      } else if (!shown.has(identity)) add(report.row, card);
      shown.add(identity);
    }
  }

  const staysIn = (row: ServerRow, phase: unknown) => {
    const code = toCodePhase(phase);
    if (code?.taskId !== undefined) return latest.get(code.taskId) === row.id;
    return !code?.pull || moved.get(identityOf(code.pull)) !== row.id;
  };
  const changed = rows.map((row) => {
    if (row.role !== 'assistant' || row.sealed) return row;
    const phases = Array.isArray(row.phases) ? row.phases : [];
    const pulls = added.get(row.id) ?? [];
    if (pulls.length === 0 && phases.every((phase) => staysIn(row, phase))) return row;
    // A step that leaves keeps its place empty: plans and the backend name the others by their places.
    const kept = phases.map((phase: unknown) => (staysIn(row, phase) ? phase : null));
    return { ...row, phases: [...kept, ...pulls.map((pull) => ({ kind: 'code', pull }))] };
  });
  return changed.some((row, index) => row !== rows[index]) ? changed : rows;
}

function cardsOf({ session, urls, destination: own }: Report, tasks: Readonly<Record<string, unknown>>): PullCard[] {
  const destination =
    own ??
    Object.values(tasks)
      .map(record)
      .find((task) => task?.session === session);
  if (!destination) return [];
  const { computerId, projectId } = destination;
  const recorded = Array.isArray(destination.pulls)
    ? destination.pulls.map((pull) => readPullCard({ ...record(pull), computerId }))
    : [];
  const linked = urls.map((url) => {
    const place = prPlaceOf(url)!;
    const title = text(destination.title)?.trim() || `Pull request #${place.number}`;
    return readPullCard({ ...place, url, computerId, projectId, title, state: 'open', reported: true });
  });
  return [...recorded, ...linked].filter((card) => card !== undefined);
}
