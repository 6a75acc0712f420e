/** Of a document's page, above its text and beside it, wherever it is drawn. */
export const PAGE_PADDING = { top: 16, side: 20 } as const;
