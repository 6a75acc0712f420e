/** Why the computer can't read a pull request, looked for in what its tools said. Null when they say something else. */
export function prUnavailableWords(words: string, computer: string): string | null {
  if (/not installed|cli-missing|isn.t installed/i.test(words))
    return `The tool ${computer} reads this host through isn’t installed there.`;
  if (/credential|unauthenticated|not logged in|auth/i.test(words)) return `${computer} isn’t signed in to this host.`;
  if (/cannot be browsed|provider-unsupported/i.test(words))
    return 'Pull requests can’t be read for this project’s host yet.';
  if (/not a project in Dovra Code|repository-without-project/i.test(words))
    return 'This repository isn’t one of the computer’s projects.';
  return null;
}
