import { useState } from 'react';

import { useStore } from '@/foundation/store';

import { createTaskRunner } from './task-runner';

/** The task runner of a screen, with what it has to show. */
export function useAuthTask<Label extends string = string>() {
  const [{ state, run, show, clear, reset }] = useState(() => createTaskRunner<Label>());
  const { busy, feedback } = useStore(state);
  return { busy, feedback, run, show, clear, reset };
}
