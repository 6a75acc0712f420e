/**
 * A shell that is only there to run its last argument, such as `/bin/bash -lc` or `"C:\…\pwsh.exe" -Command`. Its place
 * may hold blanks only inside quotes.
 */
const SHELL =
  /^(?:["'](?:[^"']*[\\/])?|[^\s"']*[\\/])?(?:sh|bash|zsh|dash|ksh|fish|pwsh|powershell|cmd)(?:\.exe)?["']?\s+(?:(?:-[\w-]+|\/s)\s+)*?(?:-[a-z]*c|-command|\/c)\s+/i;

const CHANGE_OF_FOLDER = /^(?:cd|set-location)\s+[^;&|]+(?:&&|;)\s*/i;
const SETTINGS = /^(?:(?:\w+=(?:"[^"]*"|'[^']*'|\S*)|env|sudo|&)\s+)+/;
const FIRST_WORD = /^(?:"([^"]*)"|'([^']*)'|([^\s;&|()]+))/;
const PROGRAM = /^\w[\w.+-]{0,39}$/;

interface CodeCommand {
  /** The first line of what really runs. */
  line?: string;
  /** The name of the program, when it is a plain one. */
  program?: string;
}

/** Looks through the shell around a command. */
export function codeCommand(command = ''): CodeCommand {
  const [line = ''] = unwrapped(command.trim()).split(/[\r\n]/, 1);
  return { line: line.trim() || undefined, program: programOf(line.trim()) };
}

function unwrapped(command: string): string {
  const shell = SHELL.exec(command)?.[0];
  if (!shell) return command;
  const argument = command.slice(shell.length);
  const isQuoted = argument.length > 1 && /^["']/.test(argument) && argument.endsWith(argument.charAt(0));
  return isQuoted ? argument.slice(1, -1).trim() : argument;
}

function programOf(line: string): string | undefined {
  const call = line.replace(CHANGE_OF_FOLDER, '').replace(SETTINGS, '');
  const [, doubleQuoted, quoted, plain] = FIRST_WORD.exec(call) ?? [];
  const name = (doubleQuoted ?? quoted ?? plain ?? '').split(/[\\/]/).at(-1) ?? '';
  return PROGRAM.test(name) ? name : undefined;
}
