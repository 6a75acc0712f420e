/*
 * Describes a skill being loaded or saved. Loading is the default: whatever is not recorded as a
 * save is told as learning, both in the single labels and in the summary, which counts the two
 * apart.
 */
import IconSchool from '@tabler/icons-react-native/IconSchool';

import { counted } from '@/foundation/counted';
import { text } from '@/foundation/readers';

import { oneOf } from '../readers/tolerant';
import { outcome } from './outcome';
import { hasWorked, stepKind, type Outcome, type Raw } from './step-kind';

interface Skill extends Outcome {
  op?: 'save';
  name?: string;
}

const skillOp = oneOf('save');

/**
 * Stands apart from the record because `all` calls it too.
 */
function done({ op, name, ok }: Skill): string {
  if (ok === false) return `Couldn't ${op === 'save' ? 'save' : 'load'} ${name ?? 'that skill'}`;
  if (op !== 'save') return `Learned ${name ?? 'a skill'}`;
  return name ? `Saved ${name} to your skills` : 'Saved a skill';
}

export const skill = stepKind({
  read: (raw: Raw) => ({ op: skillOp(raw.op), name: text(raw.name), ...outcome(raw) }),
  glyph: { sf: 'graduationcap.fill', fallback: IconSchool },
  doing: ({ op, name }) => `${op === 'save' ? 'Saving' : 'Learning'} ${name ?? 'a skill'}`,
  done,
  all(steps) {
    const worked = steps.filter(hasWorked);
    const saved = worked.filter(({ op }) => op === 'save').length;
    // Every step that worked and is not a save, including those without an `op`.
    const learned = worked.length - saved;
    if (worked.length === 0) return done(steps[0]);
    if (learned === 0) return `Saved ${counted(saved, 'skill')}`;
    // Three that worked, one of them a save, give 2 learned followed by ", saved 1"; without a
    // save the ending is left out.
    return `Learned ${counted(learned, 'skill')}${saved > 0 ? `, saved ${saved}` : ''}`;
  },
  stacks: true,
  runs: true,
  isLight: true,
});
