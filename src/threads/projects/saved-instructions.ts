/*
 * Tells the save-as-typed code how to read and write a project's instructions, and names the place
 * of each project's text. The registration runs once, when the module loads. Both use the same
 * kind, and the project id put into a place is taken out of it again here.
 */
import { fieldOf, partsOf, type Place } from '@/app-state/begun-words';
import { savesAsTyped } from '@/app-state/save-as-typed';
import { refuseTooLong } from '@/app-state/self-saving';
import { MAX_PROJECT_INSTRUCTIONS, projectsApi } from '@/thread-data/projects';

const KIND = 'instructions';

/** Where the instructions of a project are written. */
export const instructionsOf = (projectId: string): Place => ({ at: fieldOf(KIND, projectId) });

savesAsTyped(KIND, {
  failed: 'Couldn’t save the instructions',
  saved(client, place) {
    const { id: projectId } = partsOf(place.at);
    return {
      place,
      gone: 'This project is gone',
      // A missing project and one without instructions both give null.
      look: async () => (await client.query(projectsApi.get, { projectId }))?.instructions ?? null,
      async save(instructions) {
        // Comes before the mutation, so a text that is refused is never sent.
        refuseTooLong(instructions, MAX_PROJECT_INSTRUCTIONS);
        await client.mutation(projectsApi.setInstructions, { projectId, instructions });
      },
    };
  },
});
