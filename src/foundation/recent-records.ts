import { dropOldest } from './drop-oldest';
import { forgetOnSignOut } from './forget-user';
import { keepEqual } from './keep-equal';

/**
 * Keeps the records that were stored last, so that they show at once the next time. A record stored again with the same
 * content stays the same object, and what shows it is not drawn again. To be made where a module loads.
 */
export function createRecentRecords<T>(most: number) {
  const records = new Map<string, T>();
  forgetOnSignOut('recent records', () => records.clear());
  return {
    get: (id: string) => records.get(id),
    forget: (id: string) => void records.delete(id),
    keep<R extends T>(id: string, record: R): R {
      const kept = keepEqual(records.get(id), record);
      records.delete(id);
      records.set(id, kept);
      dropOldest(records, most);
      return kept;
    },
  };
}
