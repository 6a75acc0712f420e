/*
 * Describes a shell command that was run, with two wordings: `done` tells only how it ended, while
 * `told` names the program that codeCommand finds behind a wrapping shell.
 */
import IconTerminal2 from '@tabler/icons-react-native/IconTerminal2';

import { counted } from '@/foundation/counted';
import { flag, number, text } from '@/foundation/readers';

import { codeCommand } from './shell-command';
import { stepKind, type Raw } from './step-kind';

export const command = stepKind({
  read: (raw: Raw) => ({
    command: text(raw.command),
    output: text(raw.output),
    exitCode: number(raw.exitCode),
    ok: flag(raw.ok),
    durationMs: number(raw.durationMs),
  }),
  glyph: { sf: 'terminal.fill', fallback: IconTerminal2 },
  doing: 'Running a command',
  // A missing `ok` counts as success; only an explicit false is a failure.
  done: ({ ok }) => (ok === false ? 'Command failed' : 'Ran a command'),
  told(step) {
    const { program } = codeCommand(step.command);
    const verb = step.pending ? 'Running' : step.ok === false ? 'Failed' : 'Ran';
    // Pending `/bin/bash -lc "npm test"` gives "Running npm". Without a plain program name the
    // result is undefined.
    return program && `${verb} ${program}`;
  },
  all: (steps) => `Ran ${counted(steps.length, 'command')}`,
  stacks: true,
  runs: true,
});
