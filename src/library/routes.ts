/** The pages of the library's sheet over its first one. */
export const LIBRARY_ROUTES = { folder: 'library/folder' } as const;
