import { decodeTextFile } from '@/foundation/codecs';
import { FileProblem } from '@/foundation/file-kinds/limits';

/** A page, or a file of which a certain line is shown, is read up to here. */
export const WHOLE_BYTES = 1_048_576;

export interface StoredFile {
  url: string;
  /** In bytes; 0 when nobody knows. */
  size: number;
}

interface Fetched {
  bytes: Uint8Array;
  /** There is more of the file than was read. */
  truncated: boolean;
}

export async function fetchBytes({ url, size }: StoredFile, most: number, signal: AbortSignal): Promise<Fetched> {
  const headers = size > most ? { Range: `bytes=0-${most - 1}` } : undefined;
  const response = await fetch(url, { headers, signal });
  if (!response.ok) throw new Error(`The file answered with status ${response.status}.`);
  const bytes = new Uint8Array(await response.arrayBuffer());
  return { bytes: bytes.subarray(0, most), truncated: size > most || bytes.length > most };
}

/** The text of a file, without a half line at the end of what was read. */
export async function fetchText(file: StoredFile, most: number, signal: AbortSignal): Promise<{ text: string; truncated: boolean }> {
  const { bytes, truncated } = await fetchBytes(file, most, signal);
  const text = decodeTextFile(bytes);
  if (text.trim() === '') throw new FileProblem('empty');
  const end = truncated ? text.lastIndexOf('\n') : 0;
  return { text: end > 0 ? text.slice(0, end) : text, truncated };
}
