import { isWebAddress } from '@/message/readers/tolerant';

import { fillAddress, readNames } from '../expressions/interpolate';

import { useUiRuntime, type BlockRuntime } from './runtime';

/**
 * The address of a picture that an attribute gives, once it is known. Asking for a picture sends its address out without
 * a press, so none may hold what the person types.
 */
export function pictureAddress(
  text: string | undefined,
  { scope, typed, live }: Pick<BlockRuntime, 'scope' | 'typed' | 'live'>,
): string | undefined {
  if (text === undefined || readNames(text).some((name) => typed.has(name) || (live && !scope.has(name)))) return undefined;
  const address = fillAddress(text, scope);
  return isWebAddress(address) ? address : undefined;
}

export function usePictureAddress() {
  const runtime = useUiRuntime();
  return (text: string | undefined) => pictureAddress(text, runtime);
}
