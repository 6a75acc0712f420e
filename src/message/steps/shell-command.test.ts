/*
 * Checks codeCommand against a table in which each row holds a command, the line expected from it
 * and the program expected in that line.
 */
import { expect, it } from 'vitest';

import { codeCommand } from './shell-command';

// The limits are covered too: a shell later in the line is not unwrapped, "run it" has a blank and
// so is no plain name, and 41 characters are one more than a program's name may have.
it.each([
  ['cd app && FOO=1 sudo ./bin/run.sh --fast', 'cd app && FOO=1 sudo ./bin/run.sh --fast', 'run.sh'],
  ['/bin/bash -e -lc "npm test\nnpm run lint"', 'npm test', 'npm'],
  [`"C:\\Program Files\\PowerShell\\pwsh.exe" -NoLogo -Command 'Get-ChildItem src'`, 'Get-ChildItem src', 'Get-ChildItem'],
  ['cmd.exe /s /c dir', 'dir', 'dir'],
  ['cat a/b && ./bash -c ls', 'cat a/b && ./bash -c ls', 'cat'],
  ['NAME="two words" env "my tools/run it"', 'NAME="two words" env "my tools/run it"', undefined],
  ['x'.repeat(41), 'x'.repeat(41), undefined],
  [' \n', undefined, undefined],
  [undefined, undefined, undefined],
])('%s', (command, line, program) => {
  expect(codeCommand(command)).toEqual({ line, program });
});
