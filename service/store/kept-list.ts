import { table, type Reader, type Row, type Writer } from '../backend/tables';

/** A list that begins the same for every account. Only what an account changes is kept. */
export function keptList<R extends Row>(name: string, seeds: readonly R[]) {
  const changes = table<{ id: string; row: R | null }>(name);
  const all = (db: Reader): R[] => {
    const changed = new Map(db.find(changes).map(({ id, row }) => [id, row]));
    const rows = seeds.map((seed) => (changed.has(seed.id) ? changed.get(seed.id) : seed));
    const isSeed = new Set(seeds.map(({ id }) => id));
    return [...rows, ...[...changed.values()].filter((row) => row && !isSeed.has(row.id))].filter((row) => row != null);
  };
  const find = (db: Reader, id: string) => all(db).find((row) => row.id === id);
  const put = (db: Writer, row: R) => db.replace(changes, { id: row.id, row });
  return {
    all,
    find,
    put,
    /** Whether there was such a row. */
    change(db: Writer, id: string, fields: Partial<R>): boolean {
      const row = find(db, id);
      if (row) put(db, { ...row, ...fields });
      return row !== undefined;
    },
    remove: (db: Writer, id: string) => db.replace(changes, { id, row: null }),
  };
}
