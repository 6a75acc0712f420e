import { useEffect, useSyncExternalStore } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

import { createWebSlots } from './web-slots';

const slots = createWebSlots();

interface SlotOptions {
  urgent?: boolean;
  /** It has a picture to show without a page. */
  settled?: boolean;
}

/** Whether the owner of this id may run a page now. */
export function useWebSlot(id: string, wanted: boolean, { urgent = false, settled = false }: SlotOptions = {}): boolean {
  const claim = useSteadyCallback(() => slots.claim(id, { urgent, settled }));
  useEffect(() => {
    if (!wanted) return;
    claim();
    return () => slots.release(id);
  }, [claim, id, urgent, wanted]);
  useEffect(() => slots.settle(id, settled), [id, settled]);

  const read = () => wanted && slots.isGranted(id);
  return useSyncExternalStore(slots.subscribe, read, read);
}

export const touchSlot = (id: string) => slots.touch(id);
