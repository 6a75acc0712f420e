import { tellFailure } from '../tell-failure';

/** Lets a backend call go on by itself; a failure is told under `title`, such as "Couldn't rename thread". */
export function run(title: string, call: Promise<unknown>): void {
  call.catch((error: unknown) => tellFailure(title, error));
}
