import type { FocusedField } from './focused-field';

const isField = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement;

export const focusedField = {
  get: () => (isField(document.activeElement) ? document.activeElement : null),
  blur: (field) => (field as HTMLElement).blur(),
} satisfies FocusedField;
