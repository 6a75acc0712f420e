import { useScheme } from '@/foundation/theme/scheme';

import { blockInks, toneInks, type Tone } from '../tones';

/** The colours of blocks follow the phone's appearance alone. */
export const useBlockInks = () => blockInks(useScheme());

export function useToneStrings() {
  const scheme = useScheme();
  return { tone: (name: Tone) => toneInks(name, scheme), extra: blockInks(scheme) };
}
