/** Each frame is a browser of its own, so only so many run at a time. */
const FRAMES = 3;
/** How often the places on the screen are looked at, while more frames are wanted than may run. */
const LOOK_MS = 150;

interface Place {
  top: number;
  bottom: number;
}

interface Claim {
  id: number;
  /** Where it stands in the window; null while it isn't drawn. */
  place: () => Place | null;
  /** The look at which it came into view; 0 while it isn't in view. */
  seen: number;
  away: number;
}

/** Half of it can be seen, or it fills half of the window. */
const isInView = ({ top, bottom }: Place, height: number) =>
  Math.min(bottom, height) - Math.max(top, 0) >= Math.min(bottom - top, height) / 2;

/** Decides which frames run: what the person looks at, before what lies near it. */
export function createLiveFrames(windowHeight: () => number) {
  let claims: Claim[] = [];
  let running: readonly number[] = [];
  let wanted = '';
  let looks = 0;
  let timer: ReturnType<typeof setInterval> | undefined;
  const listeners = new Set<() => void>();

  const run = (next: readonly Claim[]) => {
    const ids = next.map(({ id }) => id);
    if (ids.length === running.length && ids.every((id) => running.includes(id))) return;
    running = ids;
    for (const listener of listeners) listener();
  };

  const look = () => {
    looks += 1;
    const height = windowHeight();
    for (const claim of claims) {
      const place = claim.place();
      claim.away = place ? Math.max(0, place.top - height, -place.bottom) : Infinity;
      if (!place || !isInView(place, height)) claim.seen = 0;
      else if (claim.seen === 0) claim.seen = looks;
    }
    return [...claims].reverse().sort((a, b) => b.seen - a.seen || a.away - b.away).slice(0, FRAMES);
  };

  /** What only flies past starts no frame: it must be the same twice. */
  const lookAgain = () => {
    const first = look();
    const before = wanted;
    wanted = first.map(({ id }) => id).sort().join();
    if (wanted === before) run(first);
  };

  const recount = () => {
    if (claims.length <= FRAMES) {
      clearInterval(timer);
      timer = undefined;
      wanted = '';
      for (const claim of claims) claim.seen = 0;
      return run(claims);
    }
    run(look());
    timer ??= setInterval(lookAgain, LOOK_MS);
  };

  const release = (id: number) => {
    if (!claims.some((claim) => claim.id === id)) return;
    claims = claims.filter((claim) => claim.id !== id);
    recount();
  };

  return {
    claim(id: number, place: () => Place | null) {
      if (claims.some((claim) => claim.id === id)) return;
      claims = [...claims, { id, place, seen: 0, away: 0 }];
      recount();
    },
    release,
    runs: (id: number) => running.includes(id),
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
