interface Reply {
  content: string;
  phases: readonly unknown[];
  live: boolean;
}

/** Counts how often a reply was begun anew: a finished one that turns live with less than it had is another reply. */
export function createRounds() {
  let round = 0;
  let last: Reply | null = null;
  return ({ content, phases, live }: Reply): number => {
    const hasLess = last && (content.length < last.content.length || phases.length < last.phases.length);
    if (last && !last.live && live && hasLess) round += 1;
    last = { content, phases, live };
    return round;
  };
}
