/*
 * Describes a proposal to start a project, shown as a card that also carries the person's decision
 * and the project's id, where these were recorded.
 */
import IconFolderFilled from '@tabler/icons-react-native/IconFolderFilled';

import { text } from '@/foundation/readers';

import { oneOf } from '../readers/tolerant';
import { stepKind, type Raw } from './step-kind';

const suggestionDecision = oneOf('accepted', 'dismissed');

export const projectSuggestion = stepKind({
  read: (raw: Raw) => ({
    call: text(raw.call),
    name: text(raw.name),
    description: text(raw.description),
    decision: suggestionDecision(raw.decision),
    projectId: text(raw.projectId),
  }),
  glyph: { sf: 'folder.fill', fallback: IconFolderFilled },
  doing: 'Suggesting a project',
  // Only an accepted proposal reads as "Started"; a dismissed one and one still open both read as
  // "Suggested". A missing name becomes "a project".
  done: ({ decision, name = 'a project' }) => `${decision === 'accepted' ? 'Started' : 'Suggested'} ${name}`,
  all: () => 'Suggested a project',
  isStep: false,
  isAnswer: true,
});
