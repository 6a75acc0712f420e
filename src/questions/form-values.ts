import type { Question } from '@/message/questions';

/** What the person has answered to one question so far: choices or words of their own, never both. */
export interface FormValue {
  selected: string[];
  text: string;
}

/** By the ids of the questions. */
export type FormValues = ReadonlyMap<string, FormValue>;

export const NO_VALUE: FormValue = { selected: [], text: '' };

export function choose(values: FormValues, { id, type }: Question, value: string): FormValues {
  const { selected } = values.get(id) ?? NO_VALUE;
  const without = selected.filter((each) => each !== value);
  const next = type === 'single' ? [value] : without.length < selected.length ? without : [...selected, value];
  return new Map(values).set(id, { selected: next, text: '' });
}

export const write = (values: FormValues, { id }: Question, text: string): FormValues =>
  new Map(values).set(id, { selected: [], text });
