/** What is told above a field. */
export interface Notice {
  message: string;
  action?: 'settings' | 'upgrade';
  /** Why a plan with more is offered. */
  upgradeReason?: string;
  /** What else can be done. Each choice takes the notice away. */
  choices?: readonly { label: string; onPress: () => void }[];
  /** Neither a limit nor an offer is a failure. */
  tone?: 'limit' | 'offer';
}
