interface PasswordRating {
  /** From 0 to 4. */
  score: number;
  label: string;
  hint?: string;
}

const LABELS = ['Too short', 'Weak', 'Fair', 'Strong', 'Very strong'] as const;
const REPEATED = /^(.)\1+$/su;
const GUESSABLE = /^(012|123|abc|qwe|password)/i;
const KINDS = [/[a-z]/, /[A-Z]/, /[0-9]/, /[^a-zA-Z0-9]/];

/** Advice about a password. It never refuses one. */
export function ratePassword(password: string): PasswordRating {
  if (password === '') return { score: 0, label: LABELS[0], hint: 'Use a password you can remember.' };
  if (REPEATED.test(password) || GUESSABLE.test(password)) return { score: 0, label: 'Easy to guess', hint: 'Use a different password.' };

  const { length } = password;
  const kinds = KINDS.filter((kind) => kind.test(password)).length;
  const points = [20, 14, 10].filter((least) => length >= least).length + (kinds >= 3 ? 1 : 0);
  const score = Math.min(4, length >= 8 ? Math.max(1, points) : points);
  return { score, label: LABELS[score]!, hint: hintFor(length, kinds) };
}

function hintFor(length: number, kinds: number): string | undefined {
  if (length < 8) return 'Use 8 characters or more.';
  if (length < 14) return 'Use a longer password.';
  return kinds < 2 ? 'Add a number or a symbol.' : undefined;
}
