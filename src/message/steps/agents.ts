/*
 * Words a step about started agents, whose list doesn't come from replies: the reader gives null
 * for them.
 */
import IconRobot from '@tabler/icons-react-native/IconRobot';

import { stepKind } from './step-kind';

interface Agents {
  agents?: readonly { status?: string }[];
}

const inNumbers = (count: number) => (count === 1 ? 'an agent' : `${count} agents`);

/** Helpers that a coding tool has started. Replies have no such steps. */
export const agents = stepKind<Agents>({
  read: () => null,
  glyph: { sf: 'person.2.fill', fallback: IconRobot },
  doing: ({ agents: all = [] }) => `Running ${inNumbers(all.length)}`,
  done({ agents: all = [] }) {
    // A finished step can still have agents at work. With one of three running it reads "Running 3
    // agents", as the count covers them all.
    const isRunning = all.some(({ status }) => status === 'running');
    return `${isRunning ? 'Running' : 'Ran'} ${inNumbers(all.length)}`;
  },
  all: () => 'Ran agents',
});
