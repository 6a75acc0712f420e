import { imageLimitBlock } from '@/billing/limit-sentinel';
import type { Phase, PhaseKind } from '@/message/phases';
import { isAskedQuestion } from '@/message/questions';
import { hasForecast } from '@/message/readers/weather';

/** Whether a phase is a step in a run of work; any other stands as a card. `isPastEdit`: what it edited was edited again. */
export function isStep(phase: Phase, isPastEdit = false): boolean {
  switch (phase.kind) {
    case 'document':
    case 'html':
      return isPastEdit;
    case 'presented':
    case 'plan':
    case 'steer':
    case 'projectSuggestion':
    case 'code':
      return false;
    case 'question':
      return !isAskedQuestion(phase);
    case 'computer':
      return phase.auto === true;
    case 'image':
      return !phase.pending && !phase.images?.length && !imageLimitBlock(phase);
    case 'imageSearch':
      return !phase.pending && (phase.quiet === true || !phase.results?.length);
    case 'chart':
      return !phase.pending && !phase.chart;
    case 'integrationSuggestion':
      return phase.pending === true || !phase.items?.length;
    case 'weather':
      return !phase.pending && !hasForecast(phase);
    default:
      return true;
  }
}

const STACKING: ReadonlySet<PhaseKind> = new Set<PhaseKind>([
  'search',
  'fetch',
  'calc',
  'mcp',
  'skill',
  'history',
  'memory',
  'file',
  'python',
  'document',
  'html',
  'theme',
  'command',
  'fileChange',
  'work',
  'codeAction',
]);

/** Whether steps are summed up in one row. Thoughts alone are not. */
export const stacks = (phases: readonly Phase[]) => phases.length > 1 && phases.some(({ kind }) => STACKING.has(kind));
