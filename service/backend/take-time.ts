import type { ActionContext } from './functions';

/** Has an action take so long on the account's own clock, which tests can stop. */
export const takeTime = ({ transact }: ActionContext, ms: number): Promise<void> =>
  new Promise((resolve) => transact(({ after }) => after(ms, () => resolve())));
