type Fetch = (isCurrent: () => boolean) => Promise<void>;

interface Flight {
  page: number;
  fetch: Fetch;
  done: Promise<void>;
}

/**
 * Fetches a list whose rows are changed on this phone before the backend has them. An answer that is older than a change
 * would undo it, so a change drops the fetch under way, and one begins anew when nothing is being changed any more.
 */
export function createListFetch() {
  let flight: Flight | null = null;
  let changes = 0;
  let waiting: (() => void)[] = [];

  const begin = (page: number, fetch: Fetch): Promise<void> => {
    const isCurrent = () => flight === own;
    const work = async () => {
      while (changes > 0) await new Promise<void>((resolve) => waiting.push(resolve));
      if (isCurrent()) await fetch(isCurrent);
      if (isCurrent()) flight = null;
      // Who waits for the list wants the one that is shown in the end.
      else await flight?.done;
    };
    const own: Flight = { page, fetch, done: Promise.resolve() };
    flight = own;
    own.done = work();
    return own.done;
  };

  return {
    /** The page that is on its way. */
    page: () => flight?.page,

    /** Joins a fetch of the same page. One of another page takes its place. The fetch itself must not fail. */
    start: (page: number, fetch: Fetch) => (flight?.page === page ? flight.done : begin(page, fetch)),

    async change<Result>(call: () => Promise<Result>): Promise<Result> {
      changes += 1;
      if (flight) void begin(flight.page, flight.fetch);
      try {
        return await call();
      } finally {
        changes -= 1;
        const next = changes === 0 ? waiting : [];
        if (changes === 0) waiting = [];
        for (const go of next) go();
      }
    },
  };
}
