/*
 * Importing this registers the reader of a file's words. The format is checked first, so an
 * unsupported file loads no reader code.
 */
import { setFileReader } from '@/app-state/file-words';
import { describeFile } from '@/foundation/file-kinds/describe-file';
import { FileProblem } from '@/foundation/file-kinds/limits';

setFileReader(async (file, bytes) => {
  const { format } = describeFile(file);
  if (!format) throw new FileProblem('unsupported');
  const [{ readFile }, { contentWords }] = await Promise.all([import('./formats'), import('./content-markdown')]);
  return contentWords(await readFile(format, bytes, file.name));
});
