/*
 * Ties the library's chips to the scope that each one lists and to the words for an empty list.
 * Both lookups go by the chip's label, so a label has to be changed in `VIEW_CHIPS` and in both
 * maps together.
 */
import { ALL_SHELVES } from '@/kit/pages/category-chips';

import type { EmptyWords } from './items/library-items';
import type { Scope } from './scope';

export const ALL_VIEW = ALL_SHELVES;
export const FOLDERS_VIEW = 'Folders';
/** Offered beside all that there is. */
export const VIEW_CHIPS = ['Images', 'Documents', 'Favorites', FOLDERS_VIEW] as const;

const SCOPES = new Map<string, Scope>([
  [ALL_VIEW, { view: 'all' }],
  ['Images', { view: 'images' }],
  ['Documents', { view: 'documents' }],
  ['Favorites', { view: 'favorites' }],
]);

/** Nothing for the view that shows folders in place of things. */
export const scopeOfChip = (chip: string): Scope | undefined => SCOPES.get(chip);

const EMPTY = new Map<string, EmptyWords>([
  ['Images', { title: 'No images yet', symbol: 'photo' }],
  ['Documents', { title: 'No documents yet', symbol: 'doc.text' }],
  ['Favorites', { title: 'No favorites yet', symbol: 'star' }],
]);

const NO_FILES: EmptyWords = {
  title: 'No files yet',
  description: 'Files you attach in a chat are kept here.',
  symbol: 'tray',
};

/**
 * A chip without words of its own, such as the one for folders, gets the general ones.
 */
export const emptyWordsFor = (chip: string): EmptyWords => EMPTY.get(chip) ?? NO_FILES;
