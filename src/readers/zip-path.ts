export const cleanZipPath = (path: string) => path.replaceAll('\\', '/').replace(/^\/+/, '');

/** The path in the archive that a member means when it names another. */
export function resolveZipPath(from: string, target: string): string {
  if (target.startsWith('/')) return cleanZipPath(target);
  const path = from.split('/').slice(0, -1);
  for (const segment of target.split('/')) {
    if (segment === '..') path.pop();
    else if (segment !== '' && segment !== '.') path.push(segment);
  }
  return path.join('/');
}
