import { mutation, query, replacing } from '@/foundation/backend/reference';

/** A folder of threads as a workspace: every chat in it follows its instructions and can read its files. */
export interface Project {
  /** The folder id of its threads. */
  id: string;
  name: string;
  description?: string | null;
  instructions: string;
  /** Its folder in the library, once the backend has made one. */
  libraryFolderId?: string | null;
  createdAt: number;
  updatedAt: number;
}

export const MAX_PROJECT_DESCRIPTION = 300;
export const MAX_PROJECT_INSTRUCTIONS = 8000;

type OfProject = { projectId: string };
type Suggestion = { messageId: string; call: string };

export const projectsApi = {
  get: query<OfProject, Project | null>('projects:get'),
  setInstructions: replacing(mutation<OfProject & { instructions: string }>('projects:setInstructions')),
  setDescription: replacing(mutation<OfProject & { description: string }>('projects:setDescription')),
  ensureFolder: mutation<OfProject>('projects:ensureFolder'),
  /** Answers what a reply suggests, by the id of the suggestion within it. */
  acceptSuggestion: mutation<Suggestion>('projects:acceptSuggestion'),
  dismissSuggestion: mutation<Suggestion>('projects:dismissSuggestion'),
};
