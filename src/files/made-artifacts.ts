import { useLiveQuery } from '@/foundation/backend/live-query';
import { threadApi } from '@/foundation/backend/thread-api';
import { createRecentRecords } from '@/foundation/recent-records';
import { toDocumentArtifact, toHtmlArtifact, type Artifact, type DocumentArtifact, type HtmlArtifact } from '@/message/artifacts';

const recent = createRecentRecords<Artifact>(40);

/** Takes the backend's answer: undefined while there is none, an Error when the query failed. Null when it is gone. */
function followArtifact<A extends Artifact>(
  id: string | undefined,
  type: A['type'],
  answer: unknown,
  read: (id: string, raw: unknown) => A | undefined,
): A | null | undefined {
  if (id === undefined) return undefined;
  if (answer === undefined) {
    const known = recent.get(id);
    return known?.type === type ? (known as A) : undefined;
  }
  const artifact = answer === null || answer instanceof Error ? undefined : read(id, answer);
  if (artifact) return recent.keep(id, artifact);
  recent.forget(id);
  return null;
}

/** Follows a document that a reply wrote. Undefined while it is not known, null when it is gone. */
export function useDocument(id: string | undefined): DocumentArtifact | null | undefined {
  const answer = useLiveQuery(threadApi.documents.getDocument, id === undefined ? null : { documentId: id });
  return followArtifact(id, 'document', answer, toDocumentArtifact);
}

/** Follows a page that a reply built. Undefined while it is not known, null when it is gone. */
export function useHtmlArtifact(id: string | undefined): HtmlArtifact | null | undefined {
  const answer = useLiveQuery(threadApi.html.getHtmlArtifact, id === undefined ? null : { htmlId: id });
  return followArtifact(id, 'html', answer, toHtmlArtifact);
}
