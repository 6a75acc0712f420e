/** What is told above a field. */
export interface Notice {
  message: string;
  action?: 'settings' | 'upgrade';
  /** Why a plan with more is offered. */
  upgradeReason?: string;
  /** A limit is no failure. */
  tone?: 'limit';
}
