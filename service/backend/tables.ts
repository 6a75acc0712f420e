import { randomBytes } from 'node:crypto';

/** A row is replaced when it changes, never changed in place, so a reader may keep what it was given. */
export type Row = { readonly id: string };

/** Names a kind of row. The value itself is the key of its rows; the name is for error messages. */
type Table<R extends Row = Row> = { readonly name: string; readonly shape?: R };

export const table = <R extends Row>(name: string): Table<R> => ({ name });

export const newId = () => randomBytes(16).toString('hex');

/** The rows of one account, or those that all accounts share. */
export class Store {
  readonly tables = new Map<Table, ReadonlyMap<string, Row>>();
}

/** What a query looked at: the rows of a table whose fields have these values. */
export type Read = { store: Store; table: Table; match: object };

export type Write = { store: Store; table: Table; before?: Row; after?: Row };

const fits = (row: Row | undefined, match: object) =>
  row !== undefined && Object.entries(match).every(([field, value]) => (row as Record<string, unknown>)[field] === value);

/** Whether a query that made this read may answer differently after this write. */
export const touches = (write: Write, read: Read) =>
  write.store === read.store && write.table === read.table && (fits(write.before, read.match) || fits(write.after, read.match));

export class Reader {
  readonly reads: Read[] = [];

  constructor(protected readonly store: Store) {}

  get<R extends Row>(table: Table<R>, id: string): R | undefined {
    this.reads.push({ store: this.store, table, match: { id } });
    return this.rows(table).get(id);
  }

  /** The rows with these values, in the order in which they were added. */
  find<R extends Row>(table: Table<R>, match: Partial<R> = {}): R[] {
    this.reads.push({ store: this.store, table, match });
    return [...this.rows(table).values()].filter((row) => fits(row, match));
  }

  protected rows<R extends Row>(table: Table<R>): ReadonlyMap<string, R> {
    return (this.store.tables.get(table) ?? new Map()) as ReadonlyMap<string, R>;
  }
}

/** Writes to copies of the tables that it changes; nothing shows outside until `commit`. */
export class Writer extends Reader {
  readonly writes: Write[] = [];
  private readonly drafts = new Map<Table, Map<string, Row>>();

  add<R extends Row>(table: Table<R>, row: Omit<R, 'id'> & { id?: string }): R {
    const added = { ...row, id: row.id ?? newId() } as unknown as R;
    this.write(table, added.id, added);
    return added;
  }

  change<R extends Row>(table: Table<R>, id: string, fields: Partial<R>): R {
    const before = this.rows(table).get(id);
    if (!before) throw new Error(`No row ${id} in ${table.name}`);
    const after = { ...before, ...fields, id };
    this.write(table, id, after);
    return after;
  }

  replace<R extends Row>(table: Table<R>, row: R): void {
    this.write(table, row.id, row);
  }

  remove(table: Table, id: string): void {
    this.write(table, id, undefined);
  }

  commit(): void {
    for (const [table, rows] of this.drafts) this.store.tables.set(table, rows);
  }

  protected override rows<R extends Row>(table: Table<R>): ReadonlyMap<string, R> {
    return (this.drafts.get(table) as ReadonlyMap<string, R> | undefined) ?? super.rows(table);
  }

  private write(table: Table, id: string, after: Row | undefined) {
    let draft = this.drafts.get(table);
    if (!draft) this.drafts.set(table, (draft = new Map(super.rows(table))));
    this.writes.push({ store: this.store, table, before: draft.get(id), after });
    if (after) draft.set(id, after);
    else draft.delete(id);
  }
}
