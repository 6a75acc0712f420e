import fs from 'node:fs';
import path from 'node:path';

import { strToU8, zipSync } from 'fflate';

/** For tests: a file that another program wrote. */
export const fixture = (name: string) => new Uint8Array(fs.readFileSync(path.join(import.meta.dirname, 'fixtures', name)));

/** For tests: an archive of these texts or bytes. */
export const zipped = (members: Record<string, string | Uint8Array>) =>
  zipSync(Object.fromEntries(Object.entries(members).map(([name, data]) => [name, typeof data === 'string' ? strToU8(data) : data])));
