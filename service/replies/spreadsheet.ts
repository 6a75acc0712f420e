/*
 * A reply that hands over the table of stages: leaveFiles runs when the step begins, and its
 * result becomes the step's files.
 */
import type { Reply } from '../chat/reply';
import { leaveFiles } from '../chat/sandbox';
import { stagesFile } from './samples/files';

export const spreadsheet: Reply = {
  about: 'A reply that hands a file over',
  title: 'The stages as a table',
  parts: ['Here is your spreadsheet:\n\n', { step: { kind: 'presented' }, takes: 900, begins: (ctx) => ({ files: leaveFiles(ctx, [stagesFile]) }) }],
};
