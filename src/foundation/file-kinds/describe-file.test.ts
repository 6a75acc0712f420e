/*
 * Pins down how a file's name and media type turn into its description, its look in a list, its
 * way of loading and its size label. Most cases are rows of a table. One test holds the app's own
 * table of media types against the list in the mime-db package, which it reads from disk.
 */
import { readFileSync } from 'node:fs';
import { expect, it, test } from 'vitest';

import { describeFile, readsAsText } from './describe-file';
import { lookOf } from './file-look';
import { formatSize } from './format-size';
import { FileProblem, problemCodeOf } from './limits';
import { extensionOf, folderOf, nameOf } from './paths';

// The name is asked first and the media type mostly fills gaps: "clip.mov" stays a video under
// image/png, as only audio and video may swap. The last two rows make sure that words found on
// every JavaScript object match no entry.
test.each([
  ['Dockerfile', '', 'code', 'Dockerfile', 'dockerfile'],
  ['dockerfile.dev', '', 'code', 'Dockerfile', 'dockerfile'],
  ['.env.local', '', 'code', 'ENV', 'dotenv'],
  ['app.env', '', 'code', 'ENV', 'dotenv'],
  ['CMakeLists.txt', '', 'code', 'CMake', 'cmake'],
  ['README', '', 'code', 'Text', 'text'],
  ['README.md', '', 'markdown', 'MD', undefined],
  ['src/.bashrc', '', 'code', 'Shell', 'bash'],
  ['v1.2/run', '', null, 'File', undefined],
  ['clip.webm', 'audio/webm', 'audio', 'Audio', undefined],
  ['song.ogg', 'video/ogg', 'video', 'Video', undefined],
  ['clip.mov', 'image/png', 'video', 'Video', undefined],
  ['scan', 'image/heic', 'picture', 'Image', undefined],
  ['scan', 'image/x-foo', 'image', 'Image', undefined],
  ['notes', 'Text/Plain; charset=utf-8', 'code', 'Text', 'text'],
  ['data.xyz', '', null, 'XYZ', undefined],
  ['data.xyz', 'application/json', 'json', 'XYZ', 'xyz'],
  ['data.ndjson', '', 'json', 'NDJSON', 'jsonl'],
  ['model.gltf', '', 'json', '3D model', 'json'],
  ['Makefile ', '', 'code', 'Makefile', 'makefile'],
  ['letter.docx ', '', 'parsed', 'Document', undefined],
  ['model.glb', '', null, '3D model', undefined],
  ['a.constructor', 'constructor', null, 'CONSTRUCTOR', undefined],
  ['__proto__', '__proto__/x', null, 'File', undefined],
])('%s (%s)', (name, type, kind, label, language) => {
  expect(describeFile({ name, type })).toMatchObject({ kind, label });
  // The key is left out when there is no language, so it is compared by itself, where missing and
  // undefined count alike.
  expect(describeFile({ name, type }).language).toBe(language);
});

it('tells archives of one file from archives of many', () => {
  // Both "backup.tar.gz" and "log.gz" end in "gz", so the last extension alone can't give these
  // answers.
  const formats = ['backup.tar.gz', 'backup.TGZ', 'log.gz'].map((name) => describeFile({ name, type: '' }).format);
  expect(formats).toEqual(['tgz', 'tgz', 'gz']);
});

it('reads a file alike by its name and by the media type that the world gives it', () => {
  const extensions =
    'pdf json zip tar gz epub rtf ipynb docx xlsx pptx odt ods odp doc xls ppt xml toml sql sh eml ics vcf vtt md csv ' +
    'tsv html svg tif heic jxl psd png gif mp3 webm woff2';
  // The path is relative, so the tests have to run from the project's root.
  const types = Object.entries<{ extensions?: string[] }>(
    JSON.parse(readFileSync('node_modules/mime-db/db.json', 'utf8')),
  );
  for (const extension of extensions.split(' ')) {
    // Only a type that lists the extension first counts. Without one the type is empty, and the
    // comparison below fails on the kind.
    const [type = ''] = types.find(([, known]) => known.extensions?.[0] === extension) ?? [];
    const { kind, glyph, format } = describeFile({ name: `a.${extension}`, type: '' });
    // The type stands on both sides so that a mismatch shows which one it was. Labels are left
    // out, since "a" has no extension to make one from.
    expect({ type, ...describeFile({ name: 'a', type }) }).toMatchObject({
      type,
      kind,
      glyph,
      ...(format && { format }),
    });
  }
});

test.each([
  ['notes.qqq', true],
  ['letter.rtf', true],
  ['a.ts', true],
  ['report.doc', false],
  ['photo.psd', false],
  ['a.zip', false],
])('%s reads as text: %s', (name, text) => expect(readsAsText(name)).toBe(text));

it('splits paths at slashes', () => {
  expect([nameOf('a/b.c'), nameOf('b'), folderOf('a/b/c'), folderOf('b')]).toEqual(['b.c', 'b', 'a/b', '']);
  expect(['report.PDF', 'a.tar.gz', '.bashrc', 'x'].map(extensionOf)).toEqual(['pdf', 'gz', '', '']);
});

// "logo.svg" has the picture symbol but the orange of its extension, because its kind is not
// "image".
test.each([
  ['a/package.json', 'doc.text', '#d52c36'],
  ['logo.png', 'photo', '#d32a61'],
  ['logo.svg', 'photo', '#d47628'],
  ['Dockerfile', 'doc.text', '#1a85d4'],
  ['song.mp3', 'doc', '#84848a'],
])('%s in a list of files', (path, symbol, color) => {
  expect(lookOf({ kind: 'file', path }, 'light')).toEqual({ symbol, color });
});

it('takes every failure that no reader raised for a damaged file', () => {
  expect([new Error('x'), 'x', undefined, new FileProblem('empty')].map(problemCodeOf)).toEqual([
    'damaged',
    'damaged',
    'damaged',
    'empty',
  ]);
  expect(new FileProblem('encrypted').message).toBe('encrypted');
});

it('gives sizes in words', () => {
  // 1536 bytes are 1.5 KB and round up to 2. One byte short of a megabyte still counts in KB,
  // hence "1024 KB".
  const sizes = [0, 1023, 1024, 1536, 1_048_575, 1_048_576].map(formatSize);
  expect(sizes).toEqual(['0 B', '1023 B', '1 KB', '2 KB', '1024 KB', '1.0 MB']);
});
