/** Each page is a browser of its own with megabytes of script, so only so many run at a time. */
const SLOTS = 2;

interface Claim {
  id: string;
  /** Goes before all others: the viewer over the whole screen. */
  urgent: boolean;
  /** Has a poster in the present look and can do without its page. */
  settled: boolean;
  /** The person asked something of it while it had no page. */
  awaited: boolean;
}

export function createWebSlots() {
  /** The most recently claimed, touched or settled first. */
  let claims: Claim[] = [];
  let granted: readonly string[] = [];
  const listeners = new Set<() => void>();

  const toFront = (claim: Claim) => {
    claims = [claim, ...claims.filter((other) => other !== claim)];
  };

  /**
   * Those that have nothing to show yet take their turn before those that have, or some would never be drawn. One that
   * is at it isn't disturbed.
   */
  const rank = ({ id, urgent, settled, awaited }: Claim) => {
    if (urgent) return 0;
    if (!settled) return granted.includes(id) ? 1 : 2;
    return awaited ? 3 : 4;
  };

  const recount = () => {
    const first = [...claims].sort((a, b) => rank(a) - rank(b)).slice(0, SLOTS);
    for (const claim of first) {
      if (!claim.awaited) continue;
      claim.awaited = false;
      toFront(claim);
    }
    granted = first.map(({ id }) => id);
    for (const listener of listeners) listener();
  };

  const drop = (id: string) => {
    claims = claims.filter((claim) => claim.id !== id);
  };

  return {
    claim(id: string, { urgent = false, settled = false } = {}) {
      drop(id);
      toFront({ id, urgent, settled, awaited: false });
      recount();
    },
    release(id: string) {
      drop(id);
      recount();
    },
    /** Notes whether a claim has its poster. One that has just got it keeps its page as long as nobody needs it more. */
    settle(id: string, settled: boolean) {
      const claim = claims.find((other) => other.id === id);
      if (!claim || claim.settled === settled) return;
      claim.settled = settled;
      if (settled) toFront(claim);
      recount();
    },
    /** The person has just used it. */
    touch(id: string) {
      const claim = claims.find((other) => other.id === id);
      if (!claim || (claims[0] === claim && granted.includes(id))) return;
      claim.awaited = !granted.includes(id);
      toFront(claim);
      recount();
    },
    isGranted: (id: string) => granted.includes(id),
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
