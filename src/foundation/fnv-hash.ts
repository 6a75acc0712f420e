/** FNV-1a in 32 bits, over a text's whole UTF-16 units. The backend stores things under names made of it: it must stay. */
export function fnvHash(text: string): number {
  let hash = 2166136261;
  for (let at = 0; at < text.length; at += 1) hash = Math.imul(hash ^ text.charCodeAt(at), 16777619);
  return hash >>> 0;
}
