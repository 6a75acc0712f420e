import { useMemo, useState } from 'react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStorePart } from '@/foundation/store';
import { NEW } from '@/kit/rows/begun-text';
import { askBeforeClosing } from '@/platform/hold-page';
import { randomId } from '@/platform/random-id';
import { useSteadyCallback } from '@/platform/steady-callback';

import { draftsOf, type HeaderDraft } from './header-drafts';
import { MAX_HEADERS } from './limits';
import type { SavedHeader } from './use-own-items';

type Drafts = readonly HeaderDraft[];

const NONE: readonly SavedHeader[] = [];

/** By server, headers that were typed and not saved. Their values are secret: they never lie on the phone, and go with the app. */
const typed = createStore<ReadonlyMap<string, Drafts>>(new Map());
forgetOnSignOut('headers that were typed', () => typed.set(new Map()));
askBeforeClosing(() => [...typed.get().values()].flat().some(({ value }) => value !== ''));

/** Ends those of servers that are no more. */
export function endHeadersOfGone(servers: readonly { id: string }[]): void {
  const isThere = (server: string) => server === NEW || servers.some(({ id }) => id === server);
  const all = [...typed.get()];
  const left = all.filter(([server]) => isThere(server));
  if (left.length < all.length) typed.set(new Map(left));
}

/** The headers of a server as they stand on its page. `onChange` hears of each change that the person makes. */
export function useHeaderDrafts(server: string, saved = NONE, onChange: () => void) {
  const savedDrafts = useMemo(() => draftsOf(saved), [saved]);
  /** What was just saved, as the fields show it for as long as the page stays. */
  const [last, setLast] = useState<Drafts>();
  // Another device may change them until the person does.
  const headers = useStorePart(typed, (all) => all.get(server)) ?? last ?? savedDrafts;
  const headersFull = headers.length >= MAX_HEADERS;

  const change = useSteadyCallback((next: (drafts: Drafts) => Drafts) => {
    onChange();
    typed.set((all) => new Map(all).set(server, next(all.get(server) ?? last ?? savedDrafts)));
  });
  const addHeader = () => {
    if (headersFull) return;
    const draft: HeaderDraft = { id: randomId(), name: '', value: '', savedAs: null };
    change((drafts) => [...drafts, draft]);
  };
  const editHeader = useSteadyCallback((id: string, fields: Partial<Pick<HeaderDraft, 'name' | 'value'>>) =>
    change((drafts) => drafts.map((draft) => (draft.id === id ? { ...draft, ...fields } : draft))),
  );
  const removeHeader = useSteadyCallback((id: string) => change((drafts) => drafts.filter((draft) => draft.id !== id)));
  const headersSaved = () => {
    setLast(typed.get().get(server) ?? last);
    typed.set((all) => new Map([...all].filter(([each]) => each !== server)));
  };
  return { headers, headersFull, addHeader, editHeader, removeHeader, headersSaved };
}
