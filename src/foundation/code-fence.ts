/** The backticks to put around code: more than stand in a row anywhere in it, and at least so many. */
export function codeFence(code: string, least = 3): string {
  let length = least;
  for (const [run] of code.matchAll(/`+/g)) length = Math.max(length, run.length + 1);
  return '`'.repeat(length);
}
