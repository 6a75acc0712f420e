/*
 * Turns the start of a Parquet file into one sheet of text. The metadata is read first, to settle
 * which columns and how many rows fit the limits, and only those are then read and unpacked. Each
 * value becomes clipped text under its column's name, and a failure to read comes out as a
 * `FileProblem`.
 */
import { gunzipSync } from 'fflate';
import { decompress as unzstd } from 'fzstd';
// The package's own door leads phones to a file that reads from disks.
import { parquetMetadata, parquetReadObjects, parquetSchema, snappyUncompress } from 'hyparquet/src/index.js';

import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import { clipCell, formatMoment, tidyNumber } from './cell-text';
import type { SheetsContent } from './contents';

const DAY = 86_400_000;

/** Room for a page of unpacked values. The file says how long it is, which may be anything. */
function room(length: number): Uint8Array {
  // Checked before the allocation, so a huge length costs no memory.
  if (length > LIMITS.entryBytes) throw new FileProblem('too-large');
  return new Uint8Array(length);
}

/** The usual ways of packing need WebAssembly, which phones lack. */
const COMPRESSORS = {
  SNAPPY: (packed: Uint8Array, length: number) => {
    const page = room(length);
    snappyUncompress(packed, page);
    return page;
  },
  GZIP: (packed: Uint8Array, length: number) => gunzipSync(packed, { out: room(length) }),
  ZSTD: (packed: Uint8Array, length: number) => unzstd(packed, room(length)),
};

const bytesText = ({ length }: Uint8Array) => `${length} bytes`;

function jsonText(value: unknown): string {
  try {
    // Without this, a bigint would throw and bytes would be spelled out one by one: `{ a: 5n }`
    // gives `{"a":"5"}`.
    return JSON.stringify(value, (_, inner: unknown) => {
      if (typeof inner === 'bigint') return String(inner);
      return inner instanceof Uint8Array ? bytesText(inner) : inner;
    });
  } catch {
    return String(value);
  }
}

function textOf(value: unknown): string {
  if (value === undefined || value === null) return '';
  if (typeof value === 'number') return Number.isFinite(value) ? tidyNumber(value) : String(value);
  // Dates and bytes are objects too, so they come before the JSON case. The last argument is false
  // at midnight UTC: 172,800,000 % `DAY` is 0.
  if (value instanceof Date) return formatMoment(value.getTime(), true, value.getTime() % DAY !== 0);
  if (value instanceof Uint8Array) return bytesText(value);
  return typeof value === 'object' ? jsonText(value) : String(value);
}

async function readRows(file: ArrayBuffer) {
  const metadata = parquetMetadata(file);
  // The count can be a bigint, which `Math.min` refuses.
  const count = Number(metadata.num_rows);
  // Top-level fields only; a nested one stays a single column and ends up as JSON.
  const names = parquetSchema(metadata).children.map(({ element }) => element.name);
  const columns = names.slice(0, LIMITS.sheetColumns);
  const rowEnd = Math.min(count, LIMITS.sheetRows);
  const rows =
    columns.length > 0 && rowEnd > 0
      ? await parquetReadObjects({ file, metadata, columns, rowStart: 0, rowEnd, utf8: false, compressors: COMPRESSORS })
      : [];
  // Columns left out count as well, even when every row was read.
  return { columns, rows, more: count > rows.length || names.length > columns.length };
}

function problemOf(failure: unknown): FileProblem {
  // Keeps the `too-large` from `room` from turning into `damaged`.
  if (failure instanceof FileProblem) return failure;
  return /compress|codec/i.test(String(failure))
    ? new FileProblem('unsupported', "It's compressed in a way this can't read.")
    : new FileProblem('damaged', 'Not a Parquet file.');
}

/** The first rows, under the names of their columns. */
export async function readParquet(bytes: Uint8Array): Promise<SheetsContent> {
  // A view's `buffer` may hold more than the view; that of a `Uint8Array` copy starts and ends
  // with these bytes.
  const { columns, rows, more } = await readRows(bytes.slice().buffer).catch((failure: unknown) => {
    throw problemOf(failure);
  });
  // Columns without rows are not empty: they give a sheet with just the names.
  if (columns.length === 0) throw new FileProblem('empty');
  const cells = rows.map((row) => columns.map((column) => clipCell(textOf(row[column]))));
  return { view: 'sheets', sheets: [{ name: 'Rows', rows: [columns, ...cells], more }] };
}
