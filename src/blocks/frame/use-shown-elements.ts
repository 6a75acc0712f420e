import { passes } from '../expressions/evaluate';
import { isSilentTag } from '../tags';
import { elementsOf, type UiElement } from '../ui-node';

import { useUiRuntime } from './runtime';

/** The elements in another one that draw something at this moment: lines, numbers and places are for these alone. */
export function useShownElements({ children }: UiElement): UiElement[] {
  const { scope } = useUiRuntime();
  return elementsOf(children).filter(({ tag, attrs }) => !isSilentTag(tag) && passes(attrs.get('if'), scope));
}
