import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import { createLinkForm } from '@/code/computers/link-form';
import { useDevices } from '@/code/computers/use-devices';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useStore } from '@/foundation/store';

/** An approved computer that hasn't come by then is no longer waited for. */
const GIVES_UP_MS = 20_000;

/** Links a computer by its code. `onCleared` has to empty the field. */
export function useLinkForm(onCleared: () => void) {
  const client = useConvex();
  const cleared = useSteadyCallback(onCleared);
  const [form] = useState(() => createLinkForm(client, cleared));
  const { type, cancel, finish, leave } = form;
  useEffect(() => leave, [leave]);

  const state = useStore(form.state);
  const { computers } = useDevices();
  const isWaiting = state.step === 'linking';
  const hasCome = isWaiting && computers.some(({ id }) => !state.before.has(id));
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(finish, hasCome ? 0 : GIVES_UP_MS);
    return () => clearTimeout(timer);
  }, [isWaiting, hasCome, finish]);

  return { state, type, cancel, approve: () => form.approve(computers) };
}
