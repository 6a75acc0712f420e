import { counted } from '@/foundation/counted';
import { UNAVAILABLE } from '@/message/artifacts';

import { changedFiles, filesInWords } from './changed-files';
import { codeActionDoing, codeActionDone } from './code-action-words';
import { memoryLabel } from './memory-words';
import { codeCommand } from './shell-command';
import type { Step, StepKind, StepOf } from './step';

/** What a step is doing while it is under way, or what it did. `told`: shorter, as a coding tool tells its steps. */
export function phaseLabel(step: Step, told = false): string {
  const words = told && toldLabel(step);
  if (words) return words;
  const { doing, done } = WORDS[step.kind] as { [moment in keyof Words<Step>]: Line<Step> };
  const line = step.pending ? doing : done;
  return typeof line === 'string' ? line : line(step);
}

function toldLabel(step: Step): string | undefined {
  switch (step.kind) {
    case 'command': {
      const { program } = codeCommand(step.command);
      const verb = step.pending ? 'Running' : step.ok === false ? 'Failed' : 'Ran';
      return program && `${verb} ${program}`;
    }
    case 'fileChange':
      return step.pending && `Changing ${filesInWords(changedFiles(step))}`;
    case 'thought':
      return step.pending ? undefined : 'Thought';
  }
}

export function thoughtLabel(durationMs: number): string {
  const seconds = Math.round(durationMs / 1000);
  return seconds > 0 ? `Thought for ${counted(seconds, 'second')}` : 'Thought it over';
}

type Line<S> = string | ((step: S) => string);
interface Words<S> {
  doing: Line<S>;
  done: Line<S>;
}

/** Also serves kinds that tell only one of the two. */
export const hasFailed = ({ ok, error }: { ok?: boolean; error?: string }) => ok === false || error !== undefined;
const agentsInWords = (count: number) => (count === 1 ? 'an agent' : `${count} agents`);

const WORDS: { [K in StepKind]: Words<StepOf<K>> } = {
  thought: { doing: 'Thinking', done: ({ durationMs }) => thoughtLabel(durationMs) },
  search: { doing: 'Searching the web', done: 'Searched the web' },
  fetch: { doing: 'Reading sources', done: ({ sources }) => `Read ${counted(sources, 'page')}` },
  imageSearch: {
    doing: 'Searching for images',
    done: ({ results }) => (results ? `Found ${counted(results.length, 'image')}` : 'Found no images'),
  },
  calc: {
    doing: 'Calculating',
    done: ({ error, label }) => (error ? "Couldn't calculate" : label ? `Calculated ${label}` : 'Calculated'),
  },
  mcp: {
    doing: ({ action, server }) => action ?? (server ? `Using ${server}` : 'Working'),
    done({ ok, server, completed }) {
      if (ok === false) return `Couldn't reach ${server ?? 'that tool'}`;
      return completed ?? (server ? `Used ${server}` : 'Used a connected app');
    },
  },
  skill: {
    doing: ({ op, name }) => `${op === 'save' ? 'Saving' : 'Learning'} ${name ?? 'a skill'}`,
    done({ op, name, ok }) {
      if (ok === false) return `Couldn't ${op === 'save' ? 'save' : 'load'} ${name ?? 'that skill'}`;
      if (op !== 'save') return `Learned ${name ?? 'a skill'}`;
      return name ? `Saved ${name} to your skills` : 'Saved a skill';
    },
  },
  history: {
    doing: 'Searching your threads',
    done: ({ matches }) => (matches ? `Found ${counted(matches, 'past message')}` : 'Searched your threads'),
  },
  memory: { doing: memoryLabel, done: memoryLabel },
  theme: {
    doing: 'Changing the theme',
    done: (step) => (hasFailed(step) ? "Couldn't change the theme" : 'Changed the theme'),
  },
  file: {
    doing: ({ op }) => (op === 'read' ? 'Reading a file' : 'Searching a file'),
    done: ({ op, name = 'a file' }) => `${op === 'read' ? 'Read' : 'Searched'} ${name}`,
  },
  python: {
    doing: ({ runId }) => (runId ? 'Running code' : 'Writing code'),
    done(step) {
      if (!hasFailed(step)) return 'Ran code';
      return step.durationMs === undefined ? "Couldn't run the code" : 'Code hit an error';
    },
  },
  presented: {
    doing: 'Sharing files',
    done: ({ files }) => `Shared ${files.length === 1 && files[0] ? files[0].name : `${files.length} files`}`,
  },
  plan: { doing: 'Making a plan', done: ({ steps }) => `Made a plan of ${counted(steps.length, 'step')}` },
  agents: {
    doing: ({ agents = [] }) => `Running ${agentsInWords(agents.length)}`,
    done({ agents = [] }) {
      const isRunning = agents.some(({ status }) => status === 'running');
      return `${isRunning ? 'Running' : 'Ran'} ${agentsInWords(agents.length)}`;
    },
  },
  weather: {
    doing: 'Checking the weather',
    done({ error, place }) {
      if (error) return "Couldn't check the weather";
      return place ? `Checked the weather in ${place}` : 'Checked the weather';
    },
  },
  chart: { doing: 'Plotting the numbers', done: ({ chart }) => (chart ? `Charted ${chart.title}` : 'Drew a chart') },
  integrationSuggestion: {
    doing: 'Looking for an app',
    done: ({ items }) => (items?.[0] ? `Suggested ${items[0].name}` : 'Looked for an app'),
  },
  projectSuggestion: {
    doing: 'Suggesting a project',
    done: ({ decision, name = 'a project' }) => `${decision === 'accepted' ? 'Started' : 'Suggested'} ${name}`,
  },
  image: {
    doing: ({ wallpaper }) => (wallpaper ? 'Painting a background' : 'Painting an image'),
    done(step) {
      if (step.stopped) return 'Stopped painting';
      if (hasFailed(step)) return "Couldn't paint that";
      return step.wallpaper ? 'Painted a background' : 'Painted an image';
    },
  },
  question: {
    doing: 'Putting a question together',
    done: ({ questions }) =>
      questions && questions.length > 1 ? `Asked you ${questions.length} questions` : 'Asked you a question',
  },
  document: {
    doing: 'Writing a document',
    done: (step) => (hasFailed(step) ? UNAVAILABLE.documentFailed : madeLabel(step, 'Wrote', 'a document')),
  },
  html: {
    doing: 'Building something',
    done: (step) => (hasFailed(step) ? UNAVAILABLE.htmlFailed : madeLabel(step, 'Built', 'something')),
  },
  code: {
    doing: ({ pull }) => (pull ? 'Showing a pull request' : 'Starting a code session'),
    done: ({ pull, title }) =>
      pull ? `Showed pull request #${pull.number}` : `Started ${title?.trim() || 'a code session'}`,
  },
  codeAction: { doing: codeActionDoing, done: codeActionDone },
  computer: {
    doing: 'Asking to use a computer',
    done({ auto, decision, device = 'your computer' }) {
      if (auto) return `Moved to ${device}`;
      if (decision === 'denied') return 'Not allowed';
      return `${decision === 'allowed' ? 'Allowed on' : 'Asked to use'} ${device}`;
    },
  },
  command: { doing: 'Running a command', done: ({ ok }) => (ok === false ? 'Command failed' : 'Ran a command') },
  fileChange: {
    doing: 'Changing files',
    done: (step) => `${step.ok === false ? "Couldn't change" : 'Changed'} ${filesInWords(changedFiles(step))}`,
  },
  work: {
    doing: ({ action, title, preview }) =>
      action ?? title ?? (preview ? 'Checking the result' : 'Working on your computer'),
    done({ title, preview, ok }) {
      if (title) return title;
      if (!preview) return 'Worked on your computer';
      return ok === false ? "Couldn't check the result" : 'Checked the result';
    },
  },
  steer: { doing: 'Your message', done: 'Your message' },
};

const madeLabel = ({ op, title }: { op?: 'create' | 'edit'; title?: string }, made: string, anything: string) =>
  `${op === 'edit' ? 'Updated' : made} ${title?.trim() || anything}`;
