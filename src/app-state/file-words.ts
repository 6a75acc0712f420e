import type { FileDescriptor } from '@/foundation/file-kinds/describe-file';

interface FileWords {
  text: string;
  /** Only the start is there. */
  clipped: boolean;
}

/**
 * The words of a file that the phone reads for the assistant. It refuses a file with a `FileProblem`. The readers are on a
 * floor above those who send files, and say here where they are.
 */
type ReadFileWords = (file: FileDescriptor, bytes: Uint8Array) => Promise<FileWords>;

let reader: ReadFileWords = () => Promise.reject(new Error('No reader has come yet.'));

export const setFileReader = (next: ReadFileWords) => void (reader = next);

export const readFileWords: ReadFileWords = (...file) => reader(...file);
