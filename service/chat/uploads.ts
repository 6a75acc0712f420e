import { table, type Reader, type Writer } from '../backend/tables';

/** How many files went out with messages; today's, as long as the service runs no longer than a day. */
const uploads = table<{ id: 'today'; count: number }>('uploads');

export const uploadsToday = (db: Reader) => db.get(uploads, 'today')?.count ?? 0;

/** A file counts once its message is sent, not when it is stored. */
export function countUploads(db: Writer, attachments: readonly unknown[] = []): void {
  if (attachments.length > 0) db.replace(uploads, { id: 'today', count: uploadsToday(db) + attachments.length });
}
