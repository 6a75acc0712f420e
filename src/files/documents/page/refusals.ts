/** What Markdown can't hold, in words for the person. */
export const IN_CELL = 'A table cell holds one line of text.';
export const IN_CODE = 'Code has no formatting.';
export const IN_ITEM = 'A list item begins with plain text.';
export const NO_FILES = 'A document holds text, and pictures that are on the web.';
