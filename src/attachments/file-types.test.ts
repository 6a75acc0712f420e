import { expect, test } from 'vitest';

import {
  attachmentRejection,
  attachmentType,
  describeAttachment,
  formatDuration,
  isPicture,
  isReadableDocument,
  isReadHere,
  isTextAttachment,
  MAX_FILE_BYTES,
  MAX_VIDEO_BYTES,
} from './file-types';

test.each([
  ['IMG_1.HEIC', '', 'image/heic', 'file', 'HEIC'],
  ['IMG_1.HEIC', 'application/octet-stream', 'image/heic', 'file', 'HEIC'],
  ['drawing.svg', 'image/svg+xml', 'text/xml', 'code', 'SVG'],
  ['data.json', '', 'application/octet-stream', 'code', 'JSON'],
  ['notes', '', 'application/octet-stream', 'file', 'File'],
  ['notes', 'text/plain', 'text/plain', 'code', 'Text'],
  ['.env', '', 'application/octet-stream', 'code', 'Text'],
  ['book.epub', 'application/epub+zip', 'application/epub+zip', 'document', 'Document'],
  ['list', 'application/vnd.oasis.opendocument.spreadsheet', undefined, 'spreadsheet', 'Spreadsheet'],
  ['all.tar.gz', '', undefined, 'archive', 'Archive'],
  ['clip', 'Video/MP4', undefined, 'video', 'Video'],
])('%s of type "%s"', (name, type, read, kind, label) => {
  expect(describeAttachment({ name, type })).toEqual({ kind, label });
  if (read) expect(attachmentType({ name, type })).toBe(read);
});

test.each([
  ['text', ['Makefile', 'README', 'Dockerfile', '.env', 'a.jsonl', 'a.ics', 'a.srt', 'a.h']],
  ['here', ['a.eml', 'a.ipynb', 'a.parquet', 'a.zip', 'a.dotx']],
  ['by the backend', ['a.docx', 'a.rtf', 'a.xls', 'a.epub']],
  ['not at all', ['notes', 'a.png', 'a.psd', 'a.7z', 'a.mp4']],
])('files that are read: %s', (how, names) => {
  const read = names.map((name) => {
    const file = { name, type: '' };
    const ways = { text: isTextAttachment(file), here: isReadHere(file), 'by the backend': isReadableDocument(file) };
    return Object.entries(ways).flatMap(([way, isSo]) => (isSo ? way : [])).join() || 'not at all';
  });
  expect(read).toEqual(names.map(() => how));
});

test('what a file is read as', () => {
  expect(isTextAttachment({ name: 'a.mts', type: 'video/mp2t' })).toBe(false);
  expect(isTextAttachment({ name: 'server.key', type: 'text/plain' })).toBe(true);
  expect(isPicture({ name: 'drawing.svg', type: 'image/svg+xml' })).toBe(false);
  expect(isTextAttachment({ name: 'data.json', type: '' })).toBe(true);
  expect(isReadableDocument({ name: 'letter', type: 'text/rtf' })).toBe(true);
});

test.each([
  [{ name: 'a.mov', type: 'video/quicktime', size: MAX_VIDEO_BYTES }, false, undefined],
  [{ name: 'a.mov', type: 'video/quicktime', size: MAX_VIDEO_BYTES + 1 }, true, 'Videos can be up to 50 MB.'],
  [{ name: 'a.mov', type: 'video/quicktime' }, false, 'Couldn’t read this video. Try selecting it from All Photos.'],
  [{ name: 'a.pdf', type: '', size: MAX_FILE_BYTES }, false, undefined],
  [{ name: 'a.pdf', type: '', size: 1 }, true, 'Choose a picture or video for Korvu Code.'],
  [{ name: 'a.mp3', type: 'audio/mpeg', size: MAX_FILE_BYTES + 1 }, false, 'Files can be up to 20 MB.'],
  [{ name: 'a.mp3', type: 'audio/mpeg', size: 1 }, false, 'Audio files can’t be read yet.'],
])('%o, for code %s', (file, forCode, words) => {
  expect(attachmentRejection(file, forCode)).toBe(words);
});

test('durations', () => {
  expect([undefined, 0, 59_000, 61_001, 3_600_000].map(formatDuration)).toEqual(['', '', '0:59', '1:02', '60:00']);
});
