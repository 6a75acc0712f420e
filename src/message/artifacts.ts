import { compact, number, record, text } from '@/foundation/readers';

import type { PhaseOf } from './phases';
import { each, oneOf } from './readers/tolerant';

/** Documents and visual pages that replies write, which the backend keeps beside them. */
export type Artifact = DocumentArtifact | HtmlArtifact;

export interface DocumentArtifact {
  type: 'document';
  id: string;
  title: string;
  content: string;
  format: 'markdown' | 'code';
  shortId?: string;
  fileName?: string;
  language?: string;
  version?: number;
}

export interface HtmlArtifact {
  type: 'html';
  id: string;
  /** A visual within the reply, or a page of its own. */
  kind: 'inline' | 'full';
  title: string;
  content: string;
  shortId?: string;
  /** The page is an interactive app. */
  runtime?: 'react';
  bindings?: Binding[];
  version?: number;
}

/** A live data source that a page reads. */
interface Binding {
  id: string;
  integration: string;
  tool: string;
  label?: string;
}

/**
 * Accepts whole numbers from 1 up; 0, -2 and 1.5 all give undefined.
 */
const versionOf = (value: unknown) => {
  const version = number(value);
  return version !== undefined && Number.isInteger(version) && version >= 1 ? version : undefined;
};

const titleOf = (value: unknown) => text(value)?.trim() ?? '';

export function toDocumentArtifact(id: string, raw: unknown): DocumentArtifact {
  const fields = record(raw) ?? {};
  return compact({
    id,
    type: 'document' as const,
    title: titleOf(fields.title),
    content: text(fields.content) ?? '',
    format: fields.format === 'code' ? ('code' as const) : ('markdown' as const),
    shortId: text(fields.shortId),
    fileName: text(fields.fileName),
    language: text(fields.language),
    version: versionOf(fields.version),
  });
}

/** Gives nothing for a page that failed or has no content. */
export function toHtmlArtifact(id: string, raw: unknown): HtmlArtifact | undefined {
  const fields = record(raw) ?? {};
  const content = text(fields.content);
  // This also catches an empty string, so a page that gets through has content, unlike a document,
  // whose content may be empty.
  if (!content || fields.status === 'failed') return undefined;
  return compact({
    id,
    type: 'html' as const,
    kind: fields.kind === 'full' ? ('full' as const) : ('inline' as const),
    title: titleOf(fields.title),
    content,
    shortId: text(fields.shortId),
    runtime: oneOf('react')(fields.runtime),
    bindings: toBindings(fields.bindings),
    version: versionOf(fields.version),
  });
}

const toBindings = (raw: unknown): Binding[] | undefined =>
  each(raw, (entry) => {
    const fields = record(entry);
    const id = text(fields?.id);
    const integration = text(fields?.integration);
    const tool = text(fields?.tool);
    // An entry needs an id, an integration and a tool, none of them empty; the label is optional.
    return id && integration && tool ? compact({ id, integration, tool, label: text(fields?.label) }) : undefined;
  });

/**
 * Documents never count, and a missing list of bindings is the same as an empty one.
 * artifactSharePath relies on this to withhold a path.
 */
export const readsLiveData = (artifact: Artifact) => artifact.type === 'html' && (artifact.bindings?.length ?? 0) > 0;

export interface ArtifactDescription {
  kind: 'visual' | 'app' | 'page' | 'code' | 'document';
  title: string;
  detail: string;
  fileName: string;
  sharePath?: string;
}

export function describeArtifact(artifact: Artifact): ArtifactDescription {
  const words = artifact.type === 'html' ? describePage(artifact) : describeDocument(artifact);
  return compact({ ...words, sharePath: artifactSharePath(artifact) });
}

const PAGES = {
  visual: { title: 'Visual', detail: 'Visual' },
  app: { title: 'App', detail: 'Interactive app' },
  page: { title: 'Page', detail: 'Page' },
};

function describePage({ kind: extent, title, runtime, bindings }: HtmlArtifact): ArtifactDescription {
  // Inline wins over runtime: an inline page with a runtime is still a visual, though its file
  // name ends in jsx.
  const kind = extent === 'inline' ? 'visual' : runtime ? 'app' : 'page';
  // The slug is made from the given title and not from the default, so a full page without one is
  // titled Page while its file is untitled.html.
  return {
    kind,
    title: title || PAGES[kind].title,
    detail: bindings?.length ? dataSourcesLine(bindings) : PAGES[kind].detail,
    fileName: `${slugOf(title)}.${runtime ? 'jsx' : 'html'}`,
  };
}

function describeDocument({ format, title, fileName, language }: DocumentArtifact): ArtifactDescription {
  if (format === 'markdown') {
    return {
      kind: 'document',
      title: title || 'Untitled document',
      detail: 'Document',
      fileName: `${slugOf(title)}.md`,
    };
  }
  // A file name goes before the title and is kept as it is. Without one the title is turned into a
  // name, as Build Script into build-script.txt.
  return {
    kind: 'code',
    title: fileName ?? title,
    detail: language ? `${languageName(language)} file` : 'Code file',
    fileName: fileName ?? `${slugOf(title)}.txt`,
  };
}

/**
 * Each run of other characters becomes a single hyphen, so removing one from either end is enough.
 * Where nothing is left, the name is untitled.
 */
const slugOf = (title: string) =>
  title
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '') || 'untitled';

/** Where the artifact is shared under the web origin. A page that reads live data is not shared. */
export function artifactSharePath(artifact: Artifact): string | undefined {
  if (!artifact.shortId || readsLiveData(artifact)) return undefined;
  return `${artifact.type === 'html' ? '/visual/' : '/doc/'}${artifact.shortId}`;
}

export function dataSourcesLine(bindings: readonly Binding[]): string {
  // The set drops repeats and keeps the order of first appearance. pop then takes the last name
  // out of the list, so the length tested below counts the others: A, B, A, C gives "A, B and C",
  // while a lone A stands by itself.
  const names = [...new Set(bindings.map(({ integration }) => integration))];
  const last = names.pop() ?? '';
  return `Reads live data from ${names.length > 0 ? `${names.join(', ')} and ${last}` : last}`;
}

/**
 * Up to four characters are written in capitals: py gives PY, python gives Python.
 */
export const languageName = (language: string) =>
  language.length <= 4 ? language.toUpperCase() : language.charAt(0).toUpperCase() + language.slice(1);

/**
 * Either the language or the file name is enough, in upper or lower case. Markdown never
 * qualifies, whatever its file is called.
 */
export const isSvgArtifact = (artifact: Artifact) =>
  artifact.type === 'document' &&
  artifact.format === 'code' &&
  (artifact.language?.toLowerCase() === 'svg' || /\.svg$/i.test(artifact.fileName ?? ''));

/** What is shown while something is being made. */
export const MAKING = {
  document: { scene: 'writing', verb: 'Writing' },
  code: { scene: 'coding', verb: 'Coding' },
  app: { scene: 'building', verb: 'Building' },
} as const;

type Making = keyof typeof MAKING;

export const makingLine = (making: Making, updating: boolean) => `${updating ? 'Updating' : MAKING[making].verb}…`;

/** A title that ends like a file name is code. */
export const documentMaking = ({ title }: PhaseOf<'document'>): Making =>
  /\.[a-z0-9]{1,6}$/i.test(title?.trim() ?? '') ? 'code' : 'document';

export const UNAVAILABLE = {
  documentFailed: "Couldn't write the document",
  htmlFailed: "Couldn't build that",
  documentGone: 'This file is no longer available',
  htmlGone: 'This is no longer available',
  htmlCut: 'Stopped before it was finished',
};

/** The artifact of a phase as far as it can be read: one being edited can, one being created can't yet. */
export function artifactIdToRead(phase: PhaseOf<'document'> | PhaseOf<'html'>): string | undefined {
  // ok is compared with false, since a phase that has no ok yet may still be readable. A pending
  // phase without an op is treated like one being created.
  if (phase.ok === false || (phase.pending && phase.op !== 'edit')) return undefined;
  return phase.kind === 'document' ? phase.documentId : phase.htmlId;
}
