/** The address of each picture that a parsed diagram would load. */
function pictures(db: unknown): string[] {
  const { getVertices } = db as { getVertices?: () => Map<string, { img?: unknown }> };
  if (!getVertices) return [];
  const nodes = [...getVertices.call(db).values()];
  return nodes.flatMap(({ img }) => (typeof img === 'string' && img !== '' ? [img] : []));
}

const STYLES = /(?:^|[;\n])[ \t]*(?:classDef|style|linkStyle)\b[^\n]*/g;

/** Written so, an address names a part of the drawing itself. Escapes could hide one. */
const bareStyles = (source: string) =>
  source.replace(STYLES, (style) => style.replace(/\\/g, '').replace(/url\(\s*["']?(?!#)/gi, 'url(#'));

/**
 * A diagram is written by an assistant that reads the open web, so drawing it must fetch nothing: whoever gets to choose
 * an address also learns what stands in it. `parse` throws where the source is no diagram.
 */
export async function safeSource(source: string, parse: (text: string) => Promise<{ db: unknown }>): Promise<string> {
  const styled = bareStyles(source);
  const found = pictures((await parse(styled)).db);
  if (found.length === 0) return styled;
  const bare = found.reduce((text, address) => text.replaceAll(address, ''), styled);
  if (pictures((await parse(bare)).db).length > 0) throw new Error('The diagram loads pictures.');
  return bare;
}
