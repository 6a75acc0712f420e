import { Notice } from '@/controls/thread-notice';
import { useFolderList } from '@/thread-data/use-folder-list';

interface Props {
  projectId: string;
  /** Room for the composer. */
  bottomInset: number;
  onLeave: () => void;
}

/** A project, in which a new chat can begin. */
export function ProjectPage({ projectId, bottomInset, onLeave }: Props) {
  const { folders } = useFolderList();
  if (!folders) return null;
  const project = folders.find(({ id }) => id === projectId);
  if (project) return <Notice sentence={project.name} bottomInset={bottomInset} />;
  const leave = { label: 'New chat', onPress: onLeave };
  return <Notice sentence="This project isn’t here anymore" bottomInset={bottomInset} action={leave} />;
}
