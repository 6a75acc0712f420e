/** The colours of lines that came and went. */
export const DIFF_INKS = {
  light: { added: '#1b8f65', removed: '#b73f3e' },
  dark: { added: '#48af8c', removed: '#e88484' },
} as const;
