/** Hears, before it counts, of a key that writes or pastes where nothing would take it. Phones have no such keys. */
export function onStrayKey(_listener: () => void): () => void {
  return () => {};
}
