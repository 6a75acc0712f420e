interface Run {
  start: number;
  length: number;
  /** How many runs of one and of two signs stand before it. */
  singles: number;
  doubles: number;
  /** The next run, this one included, that can close a span of one or of two signs. */
  closes: [single: Run | undefined, double: Run | undefined];
}

/** Whether a sign between two digits multiplies them, as in "2*3*4". */
const isTimes = (text: string, at: number) => /^\d\*\d$/.test(text.slice(at - 1, at + 2));

/**
 * The runs of one sign in a text, such as "*" or "**", and what they open and close. A single sign never pairs with one
 * half of a doubled one; three together are two spans in one another.
 */
export class MarkRuns {
  private readonly runs = new Map<number, Run>();
  private readonly after = new Map<Run, Run>();

  constructor(text: string, sign: string) {
    let singles = 0;
    let doubles = 0;
    const found = [...text.matchAll(new RegExp(`\\${sign}+`, 'g'))]
      .filter(({ index }) => text[index - 1] !== '\\' && !(sign === '*' && isTimes(text, index)))
      .map(({ 0: { length }, index }): Run => {
        const run: Run = { start: index, length, singles, doubles, closes: [undefined, undefined] };
        if (length === 1) singles += 1;
        if (length === 2) doubles += 1;
        return run;
      });
    for (let index = found.length - 1; index >= 0; index -= 1) {
      const run = found[index]!;
      const next = found[index + 1];
      if (next) this.after.set(run, next);
      const canClose = run.start > 0 && /\S/.test(text[run.start - 1]!) && run.length <= 3;
      run.closes = [
        canClose && run.length !== 2 ? run : next?.closes[0],
        canClose && run.length !== 1 ? run : next?.closes[1],
      ];
      this.runs.set(run.start, run);
    }
  }

  lengthAt(at: number): number {
    return this.runs.get(at)?.length ?? 1;
  }

  /** How many signs the run at a place opens a span with. */
  markAt(at: number): 1 | 2 | undefined {
    const run = this.runs.get(at);
    if (!run || run.length > 3) return undefined;
    if (run.length < 3) return run.length as 1 | 2;
    // The inner span closes first.
    const first = this.after.get(run);
    return first?.length === 2 ? 1 : 2;
  }

  /** Where the marks stand that close the span which the run at a place opens. */
  partner(at: number, mark: 1 | 2): number | undefined {
    const run = this.runs.get(at)!;
    const close = this.after.get(run)?.closes[mark - 1];
    if (!close || close.length < 3) return close?.start;
    // Of three, the first ones close what stands open within the span.
    const between = mark === 1 ? close.doubles - run.doubles - (run.length === 2 ? 1 : 0) : close.singles - run.singles - (run.length === 1 ? 1 : 0);
    const opened = between + (run.length === 3 ? 1 : 0);
    return opened % 2 === 1 ? close.start + (3 - mark) : close.start;
  }
}
