/*
 * Describes a step that holds a code session, a pull request or both. Where both are there, the
 * pull request decides the words.
 */
import IconCode from '@tabler/icons-react-native/IconCode';

import { text } from '@/foundation/readers';

import { readPullCard } from '../pull-card';
import { stepKind, type Raw } from './step-kind';

/** A code session on one of the person's computers, or a pull request. */
export const code = stepKind({
  read(raw: Raw) {
    const taskId = text(raw.taskId);
    const pull = readPullCard(raw.pull);
    // A title or a device alone is not enough: without a task id or a pull request, null drops the
    // step.
    return taskId || pull ? { taskId, pull, title: text(raw.title), device: text(raw.device) } : null;
  },
  glyph: { sf: 'chevron.left.forwardslash.chevron.right', fallback: IconCode },
  doing: ({ pull }) => (pull ? 'Showing a pull request' : 'Starting a code session'),
  // A title of blanks counts as none and gives "Started a code session".
  done: ({ pull, title }) =>
    pull ? `Showed pull request #${pull.number}` : `Started ${title?.trim() || 'a code session'}`,
  all: () => 'Started a code session',
  isStep: false,
  enters: { makesRoom: true, showsItself: true },
});
