/**
 * Words a byte count in B, KB or MB, by 1024s.
 */
const KIB = 1024;
const MIB = 1024 * KIB;

export function formatSize(bytes: number): string {
  if (bytes < KIB) return `${bytes} B`;
  return bytes < MIB ? `${Math.round(bytes / KIB)} KB` : `${(bytes / MIB).toFixed(1)} MB`;
}
