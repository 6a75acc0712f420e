/*
 * Turns an element's attributes into one press that may set values, copy a text, send a message
 * and open a link, in that order. useUiAction works out during the render which of these apply,
 * and the press handler fills the texts when it runs. A message that goes out starts a short rest,
 * kept by useSentMark, in which the element is disabled.
 */
import { useEffect, useRef, useState } from 'react';

import { threadHost, useHasThreadHost } from '@/app-state/thread-host';
import { succeed } from '@/foundation/haptics';
import { openLink } from '@/foundation/open-link';
import { tellFailure } from '@/foundation/tell-failure';
import { writeClipboard } from '@/platform/clipboard';

import { assignments } from '../expressions/evaluate';
import { fillAddress, interpolate } from '../expressions/interpolate';
import { safeHref } from '../inline-text';
import { elementWords, messageFrom } from '../element-words';
import type { UiElement } from '../ui-node';

import { useUiRuntime } from './runtime';

/** What pressing an element does. */
export interface UiAction {
  press: () => void;
  disabled: boolean;
  /** Where a press leads, for a hint at it. */
  leads?: 'message' | 'link';
}

interface Options {
  /** An element that says nothing else sends its own words. */
  sendsItsWords?: boolean;
}

/** After it has sent something, an element rests for a moment. */
const SENT_MS = 1200;

async function copy(text: string) {
  if (await writeClipboard(text)) succeed();
  else tellFailure('Couldn’t copy', 'Try again.');
}

/** Reads what pressing the element does. Null when it does nothing. */
export function useUiAction(node: UiElement, { sendsItsWords = false }: Options = {}): UiAction | null {
  const { scope, set } = useUiRuntime();
  const hasHost = useHasThreadHost();
  const [sent, noteSent] = useSentMark();

  const { attrs } = node;
  const href = safeHref(fillAddress(attrs.get('href') ?? '', scope));
  const hasOther = href !== undefined || attrs.has('set') || attrs.has('copy');
  // An empty send means the element's own words, and undefined means that nothing is sent, so the
  // two must stay apart.
  const send = attrs.get('send') ?? (sendsItsWords && !hasOther ? '' : undefined);
  if (send === undefined && !hasOther) return null;

  const press = () => {
    const changes = assignments(attrs.get('set') ?? '', scope);
    if (changes.size > 0) set(changes);
    // The scope is that of the last render, so the changes are laid over it: where n is 1 and the
    // press sets it to 2, the copied text and the message read 2.
    const values = new Map([...scope, ...changes]);
    const copied = attrs.get('copy');
    if (copied !== undefined) void copy(interpolate(copied, values));
    const text = send === undefined ? '' : messageFrom(send.trim() ? send : elementWords(node, values), values);
    const host = threadHost();
    if (text && host) {
      void host.say({ text });
      noteSent();
    }
    if (href) openLink(href);
  };
  // Without a thread host, only an element that does nothing but send is disabled.
  return {
    press,
    disabled: sent || (send !== undefined && !hasOther && !hasHost),
    leads: send !== undefined ? 'message' : href ? 'link' : undefined,
  };
}

function useSentMark(): [sent: boolean, note: () => void] {
  const [sent, setSent] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Leaves no timer running once the element is gone.
  useEffect(() => () => clearTimeout(timer.current), []);
  const note = () => {
    setSent(true);
    // A new note starts the full rest again, and an older timer can't cut it short.
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setSent(false), SENT_MS);
  };
  return [sent, note];
}
