/*
 * Turns the live answer about one project into a state that callers can switch over.
 */
import { useLiveQuery } from '@/foundation/backend/live-query';
import { projectsApi, type Project } from '@/thread-data/projects';

type LoadedProject =
  | { state: 'loading' }
  | { state: 'error'; error: Error }
  /** There is no such project. */
  | { state: 'missing' }
  | { state: 'ready'; project: Project };

/** Follows a project. */
export function useProject(projectId: string): LoadedProject {
  const answer = useLiveQuery(projectsApi.get, { projectId });
  // Undefined means no answer yet, and null an answer without a project. Both must be told apart
  // before the answer is used as one.
  if (answer === undefined) return { state: 'loading' };
  if (answer instanceof Error) return { state: 'error', error: answer };
  return answer === null ? { state: 'missing' } : { state: 'ready', project: answer };
}
