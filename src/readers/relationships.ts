import { childrenOf, localName, parseXml } from './xml';
import { resolveZipPath } from './zip-path';

export interface Relationship {
  /** The last word of its type, such as "image" or "worksheet". */
  kind: string;
  /** A path in the archive, or an address outside. */
  target: string;
  external: boolean;
}

/** What reads the members of an office file. */
interface Members {
  text(path: string): string | undefined;
}

/** What a part of an office file refers to, by the ids that it uses. */
export function relationshipsOf(archive: Members, path: string): Map<string, Relationship> {
  const slash = path.lastIndexOf('/') + 1;
  const text = archive.text(`${path.slice(0, slash)}_rels/${path.slice(slash)}.rels`);
  const relationships = new Map<string, Relationship>();
  if (!text) return relationships;
  for (const { name, attributes } of childrenOf(parseXml(text))) {
    const [id, target] = [attributes.get('Id'), attributes.get('Target')];
    if (localName(name) !== 'Relationship' || !id || !target) continue;
    const external = attributes.get('TargetMode') === 'External';
    relationships.set(id, {
      kind: attributes.get('Type')?.split('/').at(-1) ?? '',
      target: external ? target : resolveZipPath(path, target),
      external,
    });
  }
  return relationships;
}
