import { lettersOf } from '@/foundation/letters';

export const firstLetters = (text: string, count: number) => lettersOf(text).slice(0, count).join('');

export function initialsOf(name: string): string {
  const [first = name, second] = name.split(/[^\p{L}\p{M}\p{N}]+/u).filter(Boolean);
  const initials = second ? firstLetters(first, 1) + firstLetters(second, 1) : firstLetters(first, 2);
  return initials.toUpperCase();
}
