/** The caret's place after the text changed under it: it stays between the same characters where it can. */
export function caretAfterEdit(before: string, after: string, caret: number): number {
  const shifted = caret + after.length - before.length;
  const isBehindEdit = shifted >= 0 && shifted <= after.length && before.slice(caret) === after.slice(shifted);
  return isBehindEdit ? shifted : Math.min(caret, after.length);
}
