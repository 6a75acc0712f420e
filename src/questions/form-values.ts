import type { Question } from '@/message/questions';

/** What the person has answered to one question so far: choices or words of their own, never both. */
export interface FormValue {
  selected: string[];
  text: string;
}

export const NO_VALUE: FormValue = { selected: [], text: '' };

export function choose({ selected }: FormValue, { type }: Question, value: string): FormValue {
  const without = selected.filter((each) => each !== value);
  return { selected: type === 'single' ? [value] : without.length < selected.length ? without : [...selected, value], text: '' };
}

export const write = (text: string): FormValue => ({ selected: [], text });
