import { counted } from '@/foundation/counted';

import { changedFiles, filesInWords } from './changed-files';
import { codeActionsDone } from './code-action-words';
import { memoriesLabel } from './memory-words';
import { hasFailed, phaseLabel } from './phase-label';
import { stepMark, type Step, type StepKind, type StepOf } from './step';
import { lookSummary, workSummary } from './work-summary';

/** Sums up the steps of a stack that share a mark. */
export function groupLabel(group: readonly Step[], told: boolean): string {
  const [first] = group;
  if (!first) return '';
  if (group.length === 1) return phaseLabel(first, told);
  if (stepMark(first) === 'look') return lookSummary(group as Group<'work'>);
  return (GROUPS[first.kind] as (steps: readonly Step[]) => string)(group);
}

type Group<K extends StepKind> = readonly [StepOf<K>, ...StepOf<K>[]];

const worked = (step: { ok?: boolean; error?: string }) => !hasFailed(step);
const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0);
const distinct = (words: readonly (string | undefined)[]) => [...new Set(words.filter((word) => word !== undefined))];

/** Words that speak of success count only the steps that worked. When none did, they say so. */
const GROUPS: { [K in StepKind]: (steps: Group<K>) => string } = {
  thought: () => 'Thought it over',
  search: () => 'Searched the web',
  fetch(steps) {
    const pages = sum(steps.map(({ sources }) => sources));
    return pages > 0 ? `Read ${counted(pages, 'page')}` : 'Read some pages';
  },
  calc: (steps) => `Ran ${counted(steps.length, 'calculation')}`,
  mcp(steps) {
    const [completed] = steps.map(wordsWhenDone);
    if (completed && steps.every((step) => wordsWhenDone(step) === completed)) {
      return `${completed} ${counted(steps.length, 'time')}`;
    }
    const servers = distinct(steps.map(({ server }) => server));
    const apps = servers.length > 2 ? `${servers.length} connected apps` : servers.join(' and ') || 'connected apps';
    return `${steps.some(worked) ? 'Used' : "Couldn't reach"} ${apps}`;
  },
  skill(steps) {
    const done = steps.filter(worked);
    const saved = done.filter(({ op }) => op === 'save').length;
    const learned = done.length - saved;
    if (done.length === 0) return phaseLabel(steps[0]);
    if (learned === 0) return `Saved ${counted(saved, 'skill')}`;
    return `Learned ${counted(learned, 'skill')}${saved > 0 ? `, saved ${saved}` : ''}`;
  },
  history: () => 'Searched your threads',
  memory: memoriesLabel,
  theme: (steps) => phaseLabel(steps.find(worked) ?? steps[0]),
  file(steps) {
    const names = distinct(steps.map(({ name }) => name));
    return `Looked through ${names.length > 1 ? counted(names.length, 'file') : (names[0] ?? 'a file')}`;
  },
  python: (steps) => `Ran code ${counted(steps.length, 'time')}`,
  presented: () => 'Shared files',
  plan: () => 'Made a plan',
  weather: (steps) => (steps.some(worked) ? 'Checked the weather' : phaseLabel(steps[0])),
  chart: (steps) => `Drew ${counted(steps.length, 'chart')}`,
  question: (steps) => `Asked you ${counted(sum(steps.map(({ questions }) => questions?.length ?? 1)), 'question')}`,
  image(steps) {
    const painted = steps.filter((step) => worked(step) && !step.stopped).length;
    if (painted > 0) return `Painted ${counted(painted, 'image')}`;
    return steps.every(({ stopped }) => stopped) ? 'Stopped painting' : "Couldn't paint that";
  },
  imageSearch(steps) {
    const found = sum(steps.map(({ results }) => results?.length ?? 0));
    return found > 0 ? `Found ${counted(found, 'image')}` : 'Found no images';
  },
  integrationSuggestion: () => 'Looked for an app',
  projectSuggestion: () => 'Suggested a project',
  document: updated,
  html: updated,
  agents: () => 'Ran agents',
  computer: () => 'Moved to a computer',
  code: () => 'Started a code session',
  codeAction: codeActionsDone,
  command: (steps) => `Ran ${counted(steps.length, 'command')}`,
  fileChange(steps) {
    const done = steps.filter(worked);
    return done.length > 0
      ? `Changed ${countedFiles(changedFiles(...done).length)}`
      : `Couldn't change ${filesInWords(changedFiles(...steps))}`;
  },
  steer: () => 'Your messages',
  work: workSummary,
};

const wordsWhenDone = ({ ok, completed }: StepOf<'mcp'>) => (ok === false ? undefined : completed);

const countedFiles = (count: number) => (count > 0 ? counted(count, 'file') : 'files');

function updated(steps: Group<'document'> | Group<'html'>): string {
  const done = steps.filter(worked);
  if (done.length === 0) return phaseLabel(steps[0]);
  const titles = distinct(done.map(({ title }) => title?.trim() || undefined));
  const fits = titles.length === 1 || titles.length === 2;
  return `Updated ${fits ? titles.join(' and ') : counted(Math.max(titles.length, done.length), 'thing')}`;
}
