import { useMemo } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { record } from '@/foundation/readers';
import { agreedWords } from '@/foundation/written-order';

import { codeLengthOf, secureKindOf, type SecureAsk } from './secure-ask';
import { secureInputApi } from './secure-input-api';

/**
 * What a thread waits for: null when the backend says that it is nothing, undefined while that is not known. Not known
 * is also a session that is being renewed and a query that failed.
 */
export function usePendingAsk(threadId: string | null, enabled: boolean): SecureAsk | null | undefined {
  const answer = useLiveQuery(secureInputApi.pending, enabled && threadId !== null ? { threadId } : null);
  const isKnown = answer !== undefined && !(answer instanceof Error);
  const { id, label, site, kind, length, device, key } = readAsk(answer) ?? {};
  // The same record for as long as the ask is, whatever else the backend sends anew.
  return useMemo(() => {
    if (!isKnown) return undefined;
    if (!id || label === undefined || site === undefined || !kind || length === undefined || !device || !key) return null;
    return { id, label, site, kind, length, device, key };
  }, [isKnown, id, label, site, kind, length, device, key]);
}

/** The fields that are there. An ask that lacks one is not shown. */
function readAsk(answer: unknown): Partial<SecureAsk> | null {
  const fields = record(answer);
  if (!fields) return null;
  const kind = secureKindOf(fields.kind);
  return {
    id: agreedWords(fields.id),
    label: agreedWords(fields.label),
    site: fields.site === null ? null : agreedWords(fields.site),
    kind,
    length: kind === 'code' ? codeLengthOf(fields.length) : null,
    device: agreedWords(fields.device),
    key: agreedWords(fields.key),
  };
}
