import { showAlert } from '@/platform/alert';

import { describeConvexError } from './errors';

/** Lets a backend call go on by itself; a failure is told under `title`, such as "Couldn't rename thread". */
export function run(title: string, call: Promise<unknown>): void {
  call.catch((error: unknown) => showAlert(title, describeConvexError(error)));
}
