const MIB = 1024 * 1024;

/** What a reader takes on before it refuses a file, or cuts off what it shows. Texts are counted in characters. */
export const LIMITS = {
  fileBytes: { phone: 12 * MIB },
  entryBytes: 48 * MIB,
  inflatedBytes: 96 * MIB,
  archiveEntries: 2000,
  sheetRows: 500,
  sheetColumns: 100,
  sheets: 24,
  cellText: 2000,
  pageText: 600_000,
  pictures: 40,
  pictureBytes: 6 * MIB,
  diffLines: 4000,
  xmlNodes: 1_500_000,
  xmlDepth: 256,
  pixels: 40_000_000,
} as const;

export type FileProblemCode = 'too-large' | 'encrypted' | 'damaged' | 'unsupported' | 'empty';

/** Thrown by a reader that refuses a file. */
export class FileProblem extends Error {
  override name = 'FileProblem';

  constructor(
    readonly code: FileProblemCode,
    message: string = code,
  ) {
    super(message);
  }
}

export const problemCodeOf = (failure: unknown): FileProblemCode =>
  failure instanceof FileProblem ? failure.code : 'damaged';
