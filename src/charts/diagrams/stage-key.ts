/**
 * A short name for a diagram, from its text. The backend stores sizes under it, so it must stay as it is: FNV-1a over
 * whole UTF-16 units, then the length.
 */
export function stageKey(source: string): string {
  let hash = 2166136261;
  for (let i = 0; i < source.length; i++) hash = Math.imul(hash ^ source.charCodeAt(i), 16777619);
  return `d${(hash >>> 0).toString(36)}${source.length.toString(36)}`;
}
