type Said = string | number | null | undefined;

/** What a person had read when they said yes, and how the same is told by now. */
export interface Read {
  was: Said;
  now: () => Said | Promise<Said>;
}

/** To be called when they press, or before they are asked. `now` gives all that they go by, out of what the client holds. */
export const reading = (now: () => Said): Read => ({ was: now(), now });

/** Nothing was sent. */
export class ChangedSinceRead extends Error {
  override name = 'ChangedSinceRead';

  constructor() {
    super('This has changed since you read it, so nothing was done. Take another look.');
  }
}

export async function stillHolds({ was, now }: Read): Promise<void> {
  if ((await now()) !== was) throw new ChangedSinceRead();
}
