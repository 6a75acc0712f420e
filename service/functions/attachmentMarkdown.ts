import { v } from 'convex/values';

import { action } from '../backend/functions';
import { takeTime } from '../backend/take-time';

const READING_TAKES = 1000;

/** Gives a stored file as text. Office files are not opened here, so their text is made up; of a scan there is none. */
export const convert = action({ storageId: v.string(), name: v.string(), plainText: v.optional(v.boolean()) }, async (ctx, { storageId, name, plainText }) => {
  await takeTime(ctx, READING_TAKES);
  const bytes = ctx.transact(({ files }) => files.read(storageId)?.bytes);
  if (!bytes) throw new Error('File not found');
  if (plainText) return { kind: 'text', text: bytes.toString('utf8') };
  if (/^scan/i.test(name)) return { kind: 'skipped', reason: 'There are only pictures in this document.' };
  return { kind: 'text', text: `# ${name}\n\nThe words of this document, all ${bytes.length} bytes of it.` };
});
