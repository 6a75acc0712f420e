import { randomBytes } from 'node:crypto';

/** An id of the service's form, such as `sess_…`. */
export const newId = (kind: string) => `${kind}_${randomBytes(12).toString('hex')}`;
