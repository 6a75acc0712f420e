import { useConvex } from 'convex/react';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useShellFrame, useShellInsets } from '@/app-state/shell-geometry';
import { describeConvexError } from '@/foundation/backend/errors';
import { askAgain } from '@/foundation/backend/live-query';

import { PageMessage } from './page-message';
import { ProjectBody } from './projects/project-body';
import { ProjectWaits } from './projects/project-waits';
import { useProject } from './projects/use-project';

const NOT_LOADED = 'Couldn’t load this project';

interface Props {
  projectId: string;
  /** Room for the composer. */
  bottomInset: number;
  onOpenChat: (threadId: string) => void;
  /** The person deletes a thread: its screen lets go of it. */
  onThreadRemoved: (threadId: string) => void;
  /** Leaves the project for a new chat. */
  onLeave: () => void;
}

/** A project with its chats, files and instructions, in which a new chat can begin. */
export const ProjectPage = memo(function ProjectPage(props: Props) {
  const { top: paddingTop } = useShellInsets();
  const { left, right } = useShellFrame();
  return (
    <View style={[StyleSheet.absoluteFill, { left, right, paddingTop }]}>
      <Content {...props} />
    </View>
  );
});

function Content({ projectId, onLeave, ...body }: Props) {
  const { gutter } = useShellFrame();
  const client = useConvex();
  const loaded = useProject(projectId);
  switch (loaded.state) {
    case 'ready':
      // Nothing that is being written in one project may end up in another.
      return <ProjectBody key={projectId} {...body} project={loaded.project} inset={gutter} onDeleted={onLeave} />;
    case 'loading':
      return <ProjectWaits notLoaded={NOT_LOADED} />;
    case 'missing':
      return (
        <PageMessage
          fill={false}
          title="This project isn’t here anymore"
          detail="It may have been deleted on another device."
          action={{ label: 'New chat', onPress: onLeave }}
        />
      );
    case 'error':
      return <PageMessage fill={false} title={NOT_LOADED} detail={describeConvexError(loaded.error)} action={{ label: 'Try again', onPress: () => askAgain(client) }} />;
  }
}
