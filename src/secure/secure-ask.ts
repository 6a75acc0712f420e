import { digitsIn } from '@/foundation/latin-digits';

/** Something private that a program on one of the person's computers waits for. */
export interface SecureAsk {
  id: string;
  label: string;
  /** The page that wants it. */
  site: string | null;
  kind: SecureKind;
  /** How many digits a code has. */
  length: number | null;
  /** The name of the computer. */
  device: string;
  /** The public key that answers are sealed for. */
  key: string;
  placeholder?: string;
}

const KINDS = ['login', 'username', 'password', 'code', 'secret'] as const;

export type SecureKind = (typeof KINDS)[number];

/** The most digits that a code may have. */
export const MAX_CODE_CHARS = 12;

/** What a form holds. Each kind of ask uses its own part. */
export interface SecureValues {
  secret: string;
  username: string;
  password: string;
  code: string;
}

export const NO_VALUES: SecureValues = { secret: '', username: '', password: '', code: '' };

export const secureKindOf = (kind: unknown): SecureKind => KINDS.find((known) => known === kind) ?? 'secret';

export const codeLengthOf = (value: unknown): number | null =>
  typeof value === 'number' && Number.isInteger(value) && value >= 1 && value <= MAX_CODE_CHARS ? value : null;

export const codeDigits = (text: string, length: number | null): string =>
  digitsIn(text, length ?? MAX_CODE_CHARS);

export const signInText = (username: string, password: string): string => JSON.stringify({ username, password });

/** The text to seal, or null while something is missing. */
export function enteredText({ kind, length }: Pick<SecureAsk, 'kind' | 'length'>, values: SecureValues): string | null {
  switch (kind) {
    case 'login': {
      const username = values.username.trim();
      return username && values.password ? signInText(username, values.password) : null;
    }
    case 'username':
      return values.username.trim() || null;
    case 'password':
      return values.password || null;
    case 'code': {
      const code = codeDigits(values.code, length);
      return code !== '' && (length === null || code.length === length) ? code : null;
    }
    case 'secret':
      return values.secret || null;
  }
}

/** A code of known length is sent with its last digit. */
export const isWholeCode = (ask: Pick<SecureAsk, 'kind' | 'length'>, values: SecureValues): boolean =>
  ask.kind === 'code' && ask.length !== null && enteredText(ask, values) !== null;

/** Where the answer is typed in: a page on a computer, or only the computer. */
export const placeLine = ({ site, device }: Pick<SecureAsk, 'site' | 'device'>): string =>
  site ? `${site} on ${device}` : device;
