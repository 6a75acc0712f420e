import type { Token, Tokens } from 'marked';

import { decodeReferences } from '@/foundation/character-references';
import { shiftedSigns, type Shift } from '@/foundation/raised-signs';

const TAG = /^<(\/?)(su[bp])(?:\s[^>]*)?>/i;

/** Writes what stands between "<sup>" and "</sup>", or "<sub>" and "</sub>", in signs of that kind. Their source stays. */
export function shiftWords(tokens: readonly Token[], around?: Shift): void {
  let shift = around;
  for (const token of tokens) {
    const tag = token.type === 'html' ? TAG.exec(token.raw) : null;
    if (tag) shift = tag[1] ? around : (tag[2]!.toLowerCase() as Shift);
    else if (token.type === 'text' && !token.tokens && shift) token.text = asText(shiftedSigns(shift, decodeReferences(token.text)));
    else for (const part of partsOf(token as Tokens.Generic)) shiftWords(part, shift);
  }
}

/** The tokens within a token. */
function* partsOf({ tokens, items, header, rows }: Tokens.Generic): Generator<Token[]> {
  if (tokens) yield tokens;
  for (const item of items ?? []) yield (item as Tokens.ListItem).tokens;
  for (const row of header ? [header, ...rows] : []) for (const cell of row) yield (cell as Tokens.TableCell).tokens;
}

const asText = (words: string) => words.replaceAll('&', '&amp;');
