import { memo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useShellFrame, useShellInsets } from '@/app-state/shell-geometry';
import { describeConvexError } from '@/foundation/backend/errors';
import { useLateWords } from '@/foundation/backend/use-late-words';
import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { PageMessage } from './page-message';
import { ProjectBody } from './projects/project-body';
import { useProject } from './projects/use-project';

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
  const { foregroundMuted } = useColors();
  const { gutter } = useShellFrame();
  const loaded = useProject(projectId);
  const lateWords = useLateWords(loaded.state === 'loading');
  if (lateWords !== null) return <PageMessage fill={false} title="Couldn’t load this project" detail={lateWords} />;
  switch (loaded.state) {
    case 'ready':
      // Nothing that is being written in one project may end up in another.
      return <ProjectBody key={projectId} {...body} project={loaded.project} inset={gutter} onDeleted={onLeave} />;
    case 'loading':
      return <ActivityIndicator accessibilityLabel="Loading" color={foregroundMuted} style={styles.spinner} />;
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
      return <PageMessage fill={false} title="Couldn’t load this project" detail={describeConvexError(loaded.error)} />;
  }
}

const styles = StyleSheet.create({ spinner: { marginTop: spacing.xxl } });
