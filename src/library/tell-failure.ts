import { ownWords } from '@/kit/pages/failure-words';
import { showAlert } from '@/platform/alert';

/** Says what went wrong, in the backend's own words where it has some. */
export const tellFailure = (title: string, failure: unknown): void =>
  showAlert(title, ownWords(failure, 'Try again in a moment.'));
