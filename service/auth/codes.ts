import { Refusal, type RefusalCode } from './refusal';

/** Every code that the real service would send, and every code of an authenticator app. */
const CODE = '424242';

/** The same for everyone, and never used up. */
export const BACKUP_CODES = Array.from({ length: 10 }, (_, i) => `backup-${String(i + 1).padStart(4, '0')}`);

const CODE_LIFETIME = 10 * 60_000;
const MAX_WRONG_CODES = 5;

/** One way for a person to prove something: that an address is theirs, or who they are. */
export type Check = {
  strategy: string;
  status: 'unverified' | 'verified' | 'transferable' | 'failed';
  expiresAt: number;
  wrongCodes: number;
  /** The outside provider's page. It stays after the answer, by which the kit knows to ask anew the next time. */
  page?: string;
  refusal?: Refusal;
};

/** Begins a check; where the strategy sends a code, this is the sending. */
export const startCheck = (strategy: string): Check => ({ strategy, status: 'unverified', expiresAt: Date.now() + CODE_LIFETIME, wrongCodes: 0 });

export const passedCheck = (strategy: string): Check => ({ ...startCheck(strategy), status: 'verified' });

export function refuse(check: Check, code: RefusalCode): void {
  check.status = 'failed';
  check.refusal = new Refusal(code);
}

/** Gives the check that the code has passed. Only a code that is sent needs a check begun before. */
export function enterCode(check: Check | null, strategy: string, code: string): Check {
  const shown = strategy === 'backup_code' ? BACKUP_CODES : strategy === 'totp' ? [CODE] : undefined;
  if (shown?.includes(code)) return passedCheck(strategy);
  if (shown) throw new Refusal('form_code_incorrect', 'code');

  if (check?.strategy !== strategy) throw new Refusal('verification_missing', 'code');
  if (Date.now() > check.expiresAt) throw new Refusal('verification_expired', 'code');
  if (check.wrongCodes >= MAX_WRONG_CODES) throw new Refusal('verification_failed', 'code');
  if (code !== CODE) {
    check.wrongCodes += 1;
    throw new Refusal('form_code_incorrect', 'code');
  }
  return { ...check, status: 'verified' };
}
