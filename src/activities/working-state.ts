import { list, number, record, text } from '@/foundation/readers';

/** What the activity shows, as the backend wrote it. The layout gets every field; the app reads a few. */
export type WorkingProps = Record<string, unknown> & {
  /** The address of the folder with the pictures of projects. */
  icons?: string;
};

export interface WorkingState {
  isShown: boolean;
  props: WorkingProps | null;
}

const HIDDEN: WorkingState = { isShown: false, props: null };

/** Null while the answer is not there. The activity is about code sessions only. */
export function readWorkingState(answer: unknown): WorkingState | null {
  const state = answer instanceof Error ? null : record(answer);
  if (!state) return null;
  const props = record(state.props);
  if (list(props?.rows)?.some((row) => record(row)?.kind !== 'code')) return HIDDEN;
  return { isShown: state.showing === true, props };
}

export const hasWork = (props: WorkingProps) => (number(props.working) ?? 0) + (number(props.asking) ?? 0) !== 0;

/** A project whose picture should lie in the icon folder under `key`. */
export interface IconWant {
  key: string;
  computer: string;
  project: string;
}

export function iconWants(props: WorkingProps): IconWant[] {
  return (list(props.tiles) ?? []).flatMap((tile) => {
    const key = text(record(tile)?.icon);
    const from = record(record(tile)?.from);
    const [computer, project] = [text(from?.computer), text(from?.project)];
    return key && computer && project && isFileName(key) ? [{ key, computer, project }] : [];
  });
}

/** The key comes from outside and becomes the name of a file, which must not leave its folder. */
const isFileName = (key: string) => !/^\.|[/\\%?#\u0000-\u001f\u007f]/.test(key);
