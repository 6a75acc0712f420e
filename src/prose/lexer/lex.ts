import { Lexer, type Token, type TokensList } from 'marked';

const OPTIONS = { gfm: true, breaks: false };

export function lex(source: string): Token[] {
  try {
    return Lexer.lex(source, OPTIONS);
  } catch {
    // Quotes or lists nested a thousand deep overflow the stack.
    return [{ type: 'text', raw: source, text: source }];
  }
}

/** Whether the source that gave these tokens defines links, which may stand anywhere in it. */
export const definesLinks = (tokens: Token[]) => Object.keys((tokens as Partial<TokensList>).links ?? {}).length > 0;
