import { useMemo, useRef, useState } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

import { draftsOf, type HeaderDraft } from './header-drafts';
import { MAX_HEADERS } from './limits';
import type { SavedHeader } from './use-own-items';

const NONE: readonly SavedHeader[] = [];

/** The headers of a server as they stand on its page. `onChange` hears of each change that the person makes. */
export function useHeaderDrafts(saved = NONE, onChange: () => void) {
  const savedDrafts = useMemo(() => draftsOf(saved), [saved]);
  /** Null until the person changes one: another device may do so meanwhile. */
  const [own, setOwn] = useState<readonly HeaderDraft[] | null>(null);
  const headers = own ?? savedDrafts;
  const headersFull = headers.length >= MAX_HEADERS;
  const added = useRef(0);

  const change = (next: (drafts: readonly HeaderDraft[]) => readonly HeaderDraft[]) => {
    onChange();
    setOwn((drafts) => next(drafts ?? savedDrafts));
  };
  const addHeader = () => {
    if (headersFull) return;
    added.current += 1;
    const draft: HeaderDraft = { id: `new-${added.current}`, name: '', value: '', savedAs: null };
    change((drafts) => [...drafts, draft]);
  };
  const editHeader = useSteadyCallback((id: string, fields: Partial<Pick<HeaderDraft, 'name' | 'value'>>) =>
    change((drafts) => drafts.map((draft) => (draft.id === id ? { ...draft, ...fields } : draft))),
  );
  const removeHeader = useSteadyCallback((id: string) => change((drafts) => drafts.filter((draft) => draft.id !== id)));
  return { headers, headersFull, addHeader, editHeader, removeHeader };
}
