import { createPref } from '@/foundation/prefs';

export type LibraryLayout = 'grid' | 'list';

const isLayout = (text: string): text is LibraryLayout => text === 'grid' || text === 'list';

/** How the library and the files of projects are laid out. */
export const libraryLayout = createPref<LibraryLayout>('library.layout', 'grid', isLayout);
