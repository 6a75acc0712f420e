import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';

export const SRC = path.resolve(import.meta.dirname, '../src');

/** The text of every module of the app by its file, such as "home/shell.ts". Those that nobody signs in to see are left out. */
export const sources: ReadonlyMap<string, string> = new Map(
  readdirSync(SRC, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|^(gallery|platform|routes)\//.test(file))
    .map((file) => [file, readFileSync(path.join(SRC, file), 'utf8')]),
);
