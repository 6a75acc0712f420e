import { compact, flag, list, number, record, text, type Compact } from '@/foundation/readers';
import { readPullCard } from './pull-card';

import {
  decision,
  op,
  strings,
  toAnswers,
  toCalcItem,
  toChangedFiles,
  toFoundImages,
  toMemoryOp,
  toPlanSteps,
  toQuestions,
  toSandboxFiles,
  toSources,
  toSuggestedApps,
} from './phases/items';
import { readChartSpec } from './readers/chart';
import { themeLookOf, wallpaperImageOf } from './readers/look';
import { marked, oneOf } from './readers/tolerant';
import { readWeatherReport } from './readers/weather';

/** Where the backend holds a phase, so that a card can point back at it. */
export interface PhaseAddress {
  messageId: string;
  phaseIndex: number;
}

type Raw = Readonly<Record<string, unknown>>;

const outcome = (raw: Raw) => ({ ok: flag(raw.ok), error: text(raw.error) });

const fileOp = oneOf('search', 'read');
const codeOp = oneOf('look', 'send', 'read', 'stop');
const pageMode = oneOf('inline', 'full');
const skillOp = oneOf('save');
const suggestionDecision = oneOf('accepted', 'dismissed');

/** What an assistant can do while it answers: how each kind of step is read. Null drops a step. */
const READERS = {
  thought: (raw: Raw) => ({ durationMs: number(raw.durationMs) ?? 0, text: text(raw.text) }),
  search: (raw: Raw) => ({ sources: number(raw.sources) ?? 0, items: toSources(raw.items), query: text(raw.query) }),
  fetch: (raw: Raw) => ({ sources: number(raw.sources) ?? 0, items: toSources(raw.items) }),
  imageSearch: (raw: Raw) => ({
    query: text(raw.query),
    results: toFoundImages(raw.results),
    quiet: marked(raw.quiet),
  }),
  calc: (raw: Raw) => ({ items: list(raw.items)?.map(toCalcItem), ...toCalcItem(raw) }),
  mcp: (raw: Raw) => ({
    server: text(raw.server),
    tool: text(raw.tool),
    detail: text(raw.detail),
    action: text(raw.action),
    completed: text(raw.completed),
    ...outcome(raw),
  }),
  skill: (raw: Raw) => ({ op: skillOp(raw.op), name: text(raw.name), ...outcome(raw) }),
  theme: (raw: Raw) => ({ summary: text(raw.summary), look: themeLookOf(raw.look), ...outcome(raw) }),
  history: (raw: Raw) => ({ query: text(raw.query), matches: number(raw.matches) }),
  memory(raw: Raw) {
    const memoryOp = toMemoryOp(raw.op);
    return memoryOp ? { op: memoryOp, text: text(raw.text), count: number(raw.count), ok: flag(raw.ok) } : null;
  },
  file: (raw: Raw) => ({
    op: fileOp(raw.op),
    name: text(raw.name),
    query: text(raw.query),
    matches: number(raw.matches),
  }),
  python: (raw: Raw) => ({
    runId: text(raw.runId),
    summary: text(raw.summary),
    durationMs: number(raw.durationMs),
    files: toSandboxFiles(raw.files),
    ...outcome(raw),
  }),
  plan(raw: Raw) {
    const steps = toPlanSteps(raw.steps);
    return steps
      ? { steps, current: Math.min(number(raw.current) ?? 0, steps.length), endedAt: number(raw.endedAt) }
      : null;
  },
  presented(raw: Raw) {
    const files = toSandboxFiles(raw.files);
    return files ? { files } : null;
  },
  document: (raw: Raw) => ({
    op: op(raw.op),
    documentId: text(raw.documentId),
    title: text(raw.title),
    editCount: number(raw.editCount),
    ...outcome(raw),
  }),
  html: (raw: Raw) => ({
    mode: pageMode(raw.mode),
    op: op(raw.op),
    htmlId: text(raw.htmlId),
    title: text(raw.title),
    editCount: number(raw.editCount),
    ...outcome(raw),
  }),
  image: (raw: Raw, address: PhaseAddress) => ({
    prompt: text(raw.prompt),
    images: strings(raw.images),
    stopped: marked(raw.stopped),
    wallpaper: marked(raw.wallpaper),
    wallpaperImage: wallpaperImageOf(raw.wallpaperImage),
    address: raw.pending === true ? address : undefined,
    ...outcome(raw),
  }),
  question: (raw: Raw) => ({
    questions: toQuestions(raw.questions),
    answers: toAnswers(raw.answers),
    answered: marked(raw.answered),
  }),
  weather: (raw: Raw) => ({ ...readWeatherReport(raw), error: text(raw.error) }),
  chart(raw: Raw, address: PhaseAddress) {
    const chart = readChartSpec(raw.chart);
    return { chart, address: chart?.binding && address };
  },
  projectSuggestion: (raw: Raw) => ({
    call: text(raw.call),
    name: text(raw.name),
    description: text(raw.description),
    decision: suggestionDecision(raw.decision),
    projectId: text(raw.projectId),
  }),
  integrationSuggestion: (raw: Raw) => ({ query: text(raw.query), items: toSuggestedApps(raw.items) }),
  computer: (raw: Raw) => ({
    reason: text(raw.reason),
    deviceId: text(raw.deviceId),
    device: text(raw.device),
    decision: decision(raw.decision),
    auto: marked(raw.auto),
  }),
  code(raw: Raw) {
    const taskId = text(raw.taskId);
    const pull = readPullCard(raw.pull);
    return taskId || pull ? { taskId, pull, title: text(raw.title), device: text(raw.device) } : null;
  },
  codeAction(raw: Raw) {
    const action = codeOp(raw.op);
    return action ? { op: action, device: text(raw.device), session: text(raw.session), ok: flag(raw.ok) } : null;
  },
  command: (raw: Raw) => ({
    command: text(raw.command),
    output: text(raw.output),
    exitCode: number(raw.exitCode),
    ok: flag(raw.ok),
    durationMs: number(raw.durationMs),
  }),
  fileChange: (raw: Raw) => ({ changed: toChangedFiles(raw.changed), ok: flag(raw.ok) }),
  work: (raw: Raw) => ({ title: text(raw.title), ok: flag(raw.ok), preview: marked(raw.preview) }),
  steer(raw: Raw) {
    const content = text(raw.content);
    return content ? { content } : null;
  },
};

export type PhaseKind = keyof typeof READERS;

/** A recorded step of one kind. */
export type PhaseOf<K extends PhaseKind> = {
  kind: K;
  /** Where in the reply's text the step stands. */
  contentOffset?: number;
  /** The step is still under way. */
  pending?: true;
} & Compact<NonNullable<ReturnType<(typeof READERS)[K]>>>;

export type Phase = { [K in PhaseKind]: PhaseOf<K> }[PhaseKind];

const isKind = (kind: unknown): kind is PhaseKind => typeof kind === 'string' && Object.hasOwn(READERS, kind);

/** Reads one recorded step of a reply. Gives nothing for a kind that this app doesn't know. */
export function toPhase(raw: unknown, messageId: string, phaseIndex: number): Phase | undefined {
  const fields = record(raw);
  if (!fields || !isKind(fields.kind)) return undefined;
  const own = READERS[fields.kind](fields, { messageId, phaseIndex });
  if (!own) return undefined;
  const common = { kind: fields.kind, contentOffset: number(fields.contentOffset), pending: marked(fields.pending) };
  return compact({ ...common, ...own }) as Phase;
}
