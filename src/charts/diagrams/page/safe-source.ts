import { bareStyles, mayFetch } from './bare-styles';

interface Parsed {
  db: unknown;
  /** What the source sets for itself. */
  config: unknown;
}

/** The address of each picture that a parsed diagram would load. */
function pictures(db: unknown): string[] {
  const { getVertices, getActors } = db as {
    getVertices?: () => Map<string, { img?: unknown }>;
    getActors?: () => Map<string, { properties?: { icon?: unknown } }>;
  };
  const nodes = getVertices ? [...getVertices.call(db).values()].map(({ img }) => img) : [];
  const actors = getActors ? [...getActors.call(db).values()].map(({ properties }) => properties?.icon) : [];
  return [...nodes, ...actors].filter((address) => typeof address === 'string' && address !== '') as string[];
}

/** Whether any text in a record may fetch something. */
const fetches = (value: unknown): boolean =>
  typeof value === 'string' ? mayFetch(value) : typeof value === 'object' && value !== null && Object.values(value).some(fetches);

/**
 * A diagram is written by an assistant that reads the open web, so drawing it must fetch nothing: whoever gets to choose
 * an address also learns what stands in it. `parse` throws where the source is no diagram.
 */
export async function safeSource(source: string, parse: (text: string) => Promise<Parsed>): Promise<string> {
  const styled = bareStyles(source);
  const first = await parse(styled);
  const found = pictures(first.db);
  const bare = found.reduce((text, address) => text.replaceAll(address, ''), styled);
  const { db, config } = found.length > 0 ? await parse(bare) : first;
  // Escapes of other languages than that of styles can still hide one.
  if (pictures(db).length > 0 || fetches(config)) throw new Error('The diagram loads pictures.');
  return bare;
}
