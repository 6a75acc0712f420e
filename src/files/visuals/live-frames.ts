/** Each frame is a browser of its own, so only so many run at a time, unless the person sees more of them at once. */
const FRAMES = 3;
/** So many in which the person has done something stay wherever they are, or a game would begin anew. */
const KEPT = 3;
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
  /** Its page has been stopped or has failed, and costs nothing any more. */
  idle: boolean;
  /** How much of it can be seen, or of the window that it fills: from 0 to 1. */
  share: number;
  /** The look at which half of it had come into view; 0 while less can be seen. */
  since: number;
  /** Which touch was its latest; 0 before the first. */
  touched: number;
  /** Points from the window's edge. */
  away: number;
}

/** What the person looks at goes before what lies near it; of two that are as well in view, the one that came last. */
const byAttention = (a: Claim, b: Claim) =>
  Number(b.share > 0.95) - Number(a.share > 0.95) || b.since - a.since || a.away - b.away || b.id - a.id;

/** Decides which frames run. */
export function createLiveFrames(windowHeight: () => number) {
  let claims: Claim[] = [];
  let running: readonly number[] = [];
  /** What the last look would have run. */
  let wanted = '';
  let looks = 0;
  let touches = 0;
  let timer: ReturnType<typeof setInterval> | undefined;
  const listeners = new Set<() => void>();

  const run = (ids: readonly number[]) => {
    if (ids.length === running.length && ids.every((id) => running.includes(id))) return;
    running = ids;
    for (const listener of listeners) listener();
  };

  const look = (): number[] => {
    looks += 1;
    const height = windowHeight();
    for (const claim of claims) {
      const { top, bottom } = claim.place() ?? { top: Infinity, bottom: Infinity };
      const seen = Math.min(bottom, height) - Math.max(top, 0);
      claim.share = seen > 0 ? seen / Math.min(bottom - top, height) : 0;
      claim.away = Math.max(0, top - height, -bottom);
      claim.since = claim.share < 0.5 ? 0 : claim.since || looks;
    }
    const idle = claims.filter((claim) => claim.idle);
    const others = claims.filter((claim) => !claim.idle).sort(byAttention);
    const kept = others.filter(({ touched }) => touched > 0).sort((a, b) => b.touched - a.touched).slice(0, KEPT);
    const chosen = others.filter((claim, place) => place < FRAMES || claim.since > 0 || kept.includes(claim));
    return [...idle, ...chosen].map(({ id }) => id);
  };

  /** What only flies past starts no frame: two looks must agree. */
  const lookAgain = () => {
    const ids = look();
    const before = wanted;
    wanted = ids.join();
    if (wanted === before) run(ids);
  };

  const recount = () => {
    if (claims.filter((claim) => !claim.idle).length > FRAMES) {
      run(look());
      timer ??= setInterval(lookAgain, LOOK_MS);
      return;
    }
    clearInterval(timer);
    timer = undefined;
    run(claims.map(({ id }) => id));
  };

  return {
    claim(id: number, place: Claim['place']) {
      claims = [...claims, { id, place, idle: false, share: 0, since: 0, touched: 0, away: 0 }];
      recount();
    },
    release(id: number) {
      if (!claims.some((claim) => claim.id === id)) return;
      claims = claims.filter((claim) => claim.id !== id);
      recount();
    },
    touch(id: number) {
      const claim = claims.find((other) => other.id === id);
      if (claim) claim.touched = ++touches;
    },
    rest(id: number, idle: boolean) {
      const claim = claims.find((other) => other.id === id);
      if (!claim || claim.idle === idle) return;
      claim.idle = idle;
      recount();
    },
    runs: (id: number) => running.includes(id),
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
