import type { HeaderInput } from '@/store/own-api';

import { MAX_HEADER_NAME, MAX_HEADER_VALUE } from './limits';
import type { SavedHeader } from './use-own-items';

/** A header as it stands on the page. */
export interface HeaderDraft {
  id: string;
  name: string;
  /** Empty for a saved header, whose value never comes back. */
  value: string;
  /** The name under which the backend has a value. */
  savedAs: string | null;
}

export const draftsOf = (headers: readonly SavedHeader[]): HeaderDraft[] =>
  headers.map(({ key, hasValue }, index) => ({ id: `saved-${index}`, name: key, value: '', savedAs: hasValue ? key : null }));

/** Whether an empty value stands for the saved one. Under another name there is none. */
export const keepsSavedValue = ({ name, savedAs }: HeaderDraft) => savedAs !== null && name.trim() === savedAs;

export function headerProblem(draft: HeaderDraft): string | null {
  const name = draft.name.trim();
  if (!name) return draft.value ? "Enter the header's name." : null;
  if (name.length > MAX_HEADER_NAME) return 'That name is too long.';
  if (draft.value.length > MAX_HEADER_VALUE) return 'That value is too long.';
  return draft.value || keepsSavedValue(draft) ? null : "Enter the header's value.";
}

/** What is sent: names alone where the backend is to keep the value that it has. */
export const headerInputs = (drafts: readonly HeaderDraft[]): HeaderInput[] =>
  drafts
    .map(({ name, value }) => ({ key: name.trim(), ...(value && { value }) }))
    .filter(({ key }) => key);
