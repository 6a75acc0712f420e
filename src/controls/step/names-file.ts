/** What is read of a step in a reply. */
interface Step {
  kind: string;
  title?: string;
  tally?: { noun?: string };
}

/** Whether the step's words name a file, whose end should stay in sight. */
export const namesFile = ({ kind, title = '', tally }: Step): boolean =>
  kind === 'fileChange' || (kind === 'work' && (tally?.noun === 'file' || /^read(ing)?\s/i.test(title)));
