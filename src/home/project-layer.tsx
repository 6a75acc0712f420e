import { ProjectPage } from '@/threads/project-page';

import { NewThreadPage } from './layers/new-thread-page';
import { ThreadLayer } from './layers/thread-layer';
import type { Shell } from './shell';
import { useHomeRoom } from './shell-room';

interface Props {
  shell: Shell;
  projectId: string;
  /** The first message is on its way. */
  isLeaving: boolean;
}

/** The page of a project, on which a chat in it begins. */
export function ProjectLayer({ shell, projectId, isLeaving }: Props) {
  const { pull } = shell.drawer;
  const { bottomInset } = useHomeRoom(shell, isLeaving);
  return (
    <ThreadLayer pull={pull} open>
      <NewThreadPage pull={pull} isLeaving={isLeaving}>
        <ProjectPage
          projectId={projectId}
          bottomInset={bottomInset}
          onOpenChat={shell.openThread}
          onThreadRemoved={shell.session.forgetThread}
          onLeave={shell.startNewChat}
        />
      </NewThreadPage>
    </ThreadLayer>
  );
}
