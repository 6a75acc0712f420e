import { list, number, record, text } from '@/foundation/readers';

/** Sizes of pictures and cards that some phone measured before, so that a reply is laid out in its final shape at once. */
export interface Size {
  width: number;
  height: number;
}

/** By picture address. */
export type PictureSizes = Readonly<Record<string, Size>>;

export interface CardSizes {
  /** A visual page has a size for each width it was shown at. */
  visuals: Readonly<Record<string, readonly Size[]>>;
  diagrams: Readonly<Record<string, Size>>;
}

export function readSize(rawWidth: unknown, rawHeight: unknown): Size | undefined {
  const width = number(rawWidth);
  const height = number(rawHeight);
  return width && height && width > 0 && height > 0 ? { width, height } : undefined;
}

const phaseSizes = (phase: unknown) => {
  const { kind, sizes, results } = record(phase) ?? {};
  return list(kind === 'image' ? sizes : kind === 'imageSearch' ? results : undefined) ?? [];
};

interface MeasuredRow {
  sealed?: unknown;
  pictureSizes?: unknown;
  phases?: unknown;
  attachments?: unknown;
}

/** The picture sizes that a message row from the backend holds; what stands with an attachment wins. */
export function collectPictureSizes(row: MeasuredRow): PictureSizes | undefined {
  if (row.sealed) return undefined;
  const entries = [
    ...(list(row.pictureSizes) ?? []),
    ...(list(row.phases) ?? []).flatMap(phaseSizes),
    ...(list(row.attachments) ?? []),
  ];
  const sizes = new Map<string, Size>();
  for (const entry of entries) {
    const { url, width, height } = record(entry) ?? {};
    const address = text(url);
    const size = readSize(width, height);
    if (address && size) sizes.set(address, size);
  }
  return sizes.size > 0 ? Object.fromEntries(sizes) : undefined;
}
