interface Written {
  kind: 'document' | 'html';
  /** The page is an interactive app. */
  react?: boolean;
  title?: string;
  language?: string;
}

/** The language in which a text that is being written is coloured. */
export function rollerLanguage({ kind, react, title = '', language }: Written): string | undefined {
  if (kind === 'html') return react ? 'jsx' : 'html';
  return language ?? /\.([a-z\d]{1,6})$/i.exec(title.trim())?.[1]?.toLowerCase();
}
