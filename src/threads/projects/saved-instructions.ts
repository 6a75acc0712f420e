import type { Place } from '@/app-state/begun-words';
import { savesAsTyped } from '@/app-state/save-as-typed';
import { liveAnswer } from '@/foundation/backend/fresh-answer';
import { MAX_PROJECT_INSTRUCTIONS, projectsApi } from '@/thread-data/projects';

const KIND = 'instructions';

/** Where the instructions of a project are written. */
export const instructionsOf = (projectId: string): Place => ({ at: `${KIND} ${projectId}` });

savesAsTyped(KIND, {
  failed: 'Couldn’t save the instructions',
  saved(client, place) {
    const projectId = place.at.slice(KIND.length + 1);
    return {
      place,
      gone: 'This project is gone',
      look: async () => (await liveAnswer(client, projectsApi.get, { projectId }))?.instructions ?? null,
      async save(instructions) {
        // With what another device has written they may be longer than the field lets one type.
        if (instructions.length > MAX_PROJECT_INSTRUCTIONS) throw new Error('They are too long by now. Shorten them to save them.');
        await client.mutation(projectsApi.setInstructions, { projectId, instructions });
      },
    };
  },
});
