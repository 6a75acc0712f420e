import { expect, it } from 'vitest';

import {
  artifactIdToRead,
  describeArtifact,
  documentMaking,
  isSvgArtifact,
  toDocumentArtifact,
  toHtmlArtifact,
} from './artifacts';

const binding = (integration: string) => ({ id: integration, integration, tool: 't' });

// Each row holds an artifact and its kind, title, detail, file name and share path, in the order
// the test unpacks them. A title of only ß has no letter from a to z, so its file is called
// untitled.
it.each([
  [
    toDocumentArtifact('d', { title: ' Plan ', format: 'text', shortId: 's' }),
    ['document', 'Plan', 'Document', 'plan.md', '/doc/s'],
  ],
  [
    toDocumentArtifact('d', { title: 'Build Script', format: 'code' }),
    ['code', 'Build Script', 'Code file', 'build-script.txt', undefined],
  ],
  [
    toDocumentArtifact('d', { format: 'code', language: 'py', fileName: 'a.py' }),
    ['code', 'a.py', 'PY file', 'a.py', undefined],
  ],
  [
    toDocumentArtifact('d', { format: 'code', language: 'python', title: 'ß' }),
    ['code', 'ß', 'Python file', 'untitled.txt', undefined],
  ],
  [
    toHtmlArtifact('h', { content: 'x', kind: 'full', runtime: 'react', shortId: 's' }),
    ['app', 'App', 'Interactive app', 'untitled.jsx', '/visual/s'],
  ],
  [toHtmlArtifact('h', { content: 'x', title: 'Map' }), ['visual', 'Map', 'Visual', 'map.html', undefined]],
  [
    toHtmlArtifact('h', { content: 'x', kind: 'full', shortId: 's', bindings: ['A', 'B', 'A', 'C'].map(binding) }),
    ['page', 'Page', 'Reads live data from A, B and C', 'untitled.html', undefined],
  ],
])('describes %j', (artifact, words) => {
  const { kind, title, detail, fileName, sharePath } = describeArtifact(artifact!);
  expect([kind, title, detail, fileName, sharePath]).toEqual(words);
});

it('has no page without content', () => {
  expect(toHtmlArtifact('h', { content: '' })).toBeUndefined();
  expect(toHtmlArtifact('h', { content: 'x', status: 'failed' })).toBeUndefined();
});

it('tells what can be read and what is being made', () => {
  const page = { kind: 'html', htmlId: 'h' } as const;
  // A phase without ok or pending counts as finished. Of the two pending ones just the edit has
  // something to read.
  expect(
    [
      page,
      { ...page, ok: false },
      { ...page, pending: true as const, op: 'create' as const },
      { ...page, pending: true as const, op: 'edit' as const },
    ].map(artifactIdToRead),
  ).toEqual(['h', undefined, undefined, 'h']);
  // One to six letters or digits after the last dot mark code, so the eight of markdown don't.
  expect(
    ['chart.py', 'Quarterly report', 'notes.markdown'].map((title) => documentMaking({ kind: 'document', title })),
  ).toEqual(['code', 'document', 'document']);
  expect(isSvgArtifact(toDocumentArtifact('d', { format: 'code', fileName: 'A.SVG' }))).toBe(true);
});
