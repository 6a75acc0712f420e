/*
 * Sorts files into four lists in one pass, each file into exactly one of them and in the order
 * given.
 */
import { fileKind } from '@/foundation/file-kinds/describe-file';

import type { SandboxFile } from './sandbox-file-card';

interface SortedFiles {
  pictures: SandboxFile[];
  videos: SandboxFile[];
  sounds: SandboxFile[];
  others: SandboxFile[];
}

/** Files by how a reply shows them. Pictures that didn't load are shown as files. */
export function sortFiles(files: readonly SandboxFile[], broken: ReadonlySet<string>): SortedFiles {
  const sorted: SortedFiles = { pictures: [], videos: [], sounds: [], others: [] };
  for (const file of files) {
    // A file with `figure` set is a picture whatever its type. Without it an SVG drawing falls
    // through to `others`.
    const isPicture = file.figure || (fileKind(file) === 'image' && !/^image\/svg/i.test(file.type));
    // `broken` holds addresses, so files that share one move together.
    if (isPicture) sorted[broken.has(file.url) ? 'others' : 'pictures'].push(file);
    else if (/^video\//i.test(file.type)) sorted.videos.push(file);
    else if (/^audio\//i.test(file.type)) sorted.sounds.push(file);
    else sorted.others.push(file);
  }
  return sorted;
}
