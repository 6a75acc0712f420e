import { useState } from 'react';

import { composing } from '@/platform/composing';

import { useStore } from './store';

/**
 * What may change under the hands of whoever writes, and what sets it. A writing system goes on with the word that it composes,
 * and would put it beside what has come: so only the person's own words are set until that word has ended.
 */
export function useBetweenWords<Value>(latest: Value) {
  const isComposing = useStore(composing);
  const [held, hold] = useState({ value: latest });
  if (!isComposing && !Object.is(held.value, latest)) hold({ value: latest });
  const set = (value: Value) => {
    if (composing.get()) hold({ value });
  };
  return [isComposing ? held.value : latest, set] as const;
}
