import type { CodeTarget } from '@/message/server-row';

/** What a code session is called: its title, after the name of its project. */
export const sessionLabel = ({ project, title }: Pick<CodeTarget, 'project' | 'title'>) =>
  project ? `${project} · ${title}` : title;
