import { useEffect, useRef } from 'react';
import type { View } from 'react-native';

import type { Question } from '@/message/questions';
import { enterByKeys } from '@/platform/key-place';
import { sayAloud } from '@/platform/read-out';
import { useSteadyCallback } from '@/platform/steady-callback';

/** Has a screen reader say what is asked, and brings the keys to each further question, whose view gets the ref. */
export function useFollowedQuestion(current: Question | undefined, isAsked: boolean, asker = '') {
  const view = useRef<View>(null);
  const hasAsked = useRef(false);
  const follow = useSteadyCallback(() => {
    if (!hasAsked.current || !enterByKeys(view)) sayAloud(`${asker || 'Question'}: ${current?.prompt.trim()}`);
    hasAsked.current = true;
  });
  const id = isAsked ? current?.id : undefined;
  useEffect(() => {
    if (id !== undefined) follow();
    // Somebody may be writing elsewhere when it is asked once more.
    else hasAsked.current = false;
  }, [follow, id]);
  return view;
}
