/*
 * Keeps one row that tells how far the gathering is: none before `ensure`, not done during the
 * wait, then done. Since the row is added at once, a second call doesn't start another wait.
 */
import { mutation } from '../../backend/functions';
import { table, type Reader } from '../../backend/tables';

const index = table<{ id: 'index'; isDone: boolean }>('libraryIndex');

const TAKES = 5000;

export const isIndexed = (db: Reader) => db.get(index, 'index')?.isDone ?? false;

/** Begins to gather older files, unless that was done before. */
export const ensure = mutation({}, ({ db, after }) => {
  if (db.get(index, 'index')) return;
  db.add(index, { id: 'index', isDone: false });
  after(TAKES, (later) => void later.db.change(index, 'index', { isDone: true }));
});
