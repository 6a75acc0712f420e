import { BUTTONS } from './controls';
import { lastKey } from './last-input';

/** In milliseconds. */
const DOUBLE_PRESS = 350;

/**
 * Whether a key would press something only because it is held down, or pressed twice, and the first press has brought up
 * what covers the window: nobody has read the question that "Merge" asks by then.
 */
export function isSecondPress({ key, repeat, target, timeStamp }: KeyboardEvent, cover: Element | undefined): boolean {
  if (!['Enter', ' '].includes(key) || !(target instanceof Element) || !target.matches(BUTTONS)) return false;
  const isNew = cover?.contains(target) && !cover.contains(lastKey.target as Node | null);
  return repeat || (isNew === true && key === lastKey.key && timeStamp - lastKey.at < DOUBLE_PRESS);
}
