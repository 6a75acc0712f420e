import { waitFor } from '@/foundation/calling-off';

const LINE_FEED = 10;

/**
 * Reads the lines of an answer as they come, until `take` says of one that it was the last. `onPiece` is called once for
 * each piece that arrives, however many lines it brings.
 */
export async function readLines(
  body: ReadableStream<Uint8Array>,
  signal: AbortSignal,
  take: (line: Uint8Array) => boolean,
  onPiece: () => void,
): Promise<void> {
  const reader = body.getReader();
  const lines = createLines();
  try {
    for (let isOver = false; !isOver; ) {
      const { value, done } = await waitFor(reader.read(), signal);
      isOver = (done ? lines.rest() : lines.add(value)).some(take) || done;
      onPiece();
    }
  } finally {
    reader.cancel().catch(() => {});
  }
}

/** Cuts what arrives into lines before it is read: a letter may come in two pieces. */
function createLines() {
  let rest = new Uint8Array(0);
  return {
    add(piece: Uint8Array): Uint8Array[] {
      const all = new Uint8Array(rest.length + piece.length);
      all.set(rest);
      all.set(piece, rest.length);
      const lines: Uint8Array[] = [];
      let start = 0;
      for (let end = all.indexOf(LINE_FEED); end >= 0; end = all.indexOf(LINE_FEED, start)) {
        lines.push(all.subarray(start, end));
        start = end + 1;
      }
      rest = all.slice(start);
      return lines;
    },
    rest: () => [rest],
  };
}
