import { agreesTo } from '@/controls/agrees-to';
import { createWish } from '@/foundation/backend/wishes';
import { projectsApi, type Project } from '@/thread-data/projects';

export const wishDescription = createWish<{ projectId: string; description: string }, Project | null>({
  name: 'project description',
  failed: 'Couldn’t save the description',
  send: (client, args) => client.mutation(projectsApi.setDescription, args),
  about: ({ projectId }) => projectId,
  query: projectsApi.get,
  of: ({ projectId }) => ({ projectId }),
  read: (project) => project && (project.description ?? ''),
  show: (project, { description }) => project && { ...project, description },
  keeps: () =>
    agreesTo('Keep mine', 'Keep what you wrote?', 'Another device has changed the description of the project since.', {
      cancel: 'Use the other one',
      isDestructive: false,
    }),
});
