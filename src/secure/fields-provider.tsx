import { createContext, useContext, useLayoutEffect, useMemo, useState, type ReactNode } from 'react';

import { createStore, useStorePart, type Store } from '@/foundation/store';
import type { ChatMessage } from '@/message/message';
import { isTerminal } from '@/message/questions';
import { lastWritten } from '@/message/written';

import { claimField, failField, followThread, NO_FIELDS, type Claim, type Field, type FieldMap } from './field-map';
import { usePendingAsk } from './use-secure-ask';

interface SecureFieldsOfThread {
  fields: Pick<Store<FieldMap>, 'get' | 'subscribe'>;
  /** Notes what the person has just done. */
  claim(askId: string, claim: Claim): void;
  /** That did not go through. */
  fail(askId: string): void;
}

const SecureFieldsContext = createContext<SecureFieldsOfThread | null>(null);

/** Null where no thread is shown. */
export const useSecureFields = () => useContext(SecureFieldsContext);

const NOWHERE: Pick<Store<FieldMap>, 'get' | 'subscribe'> = createStore(NO_FIELDS);

/** The fields of one edition of a reply, by place. */
export function useMessageFields(edition: string): ReadonlyMap<number, Field> | undefined {
  const fields = useSecureFields()?.fields ?? NOWHERE;
  return useStorePart(fields, (all) => all.get(edition));
}

interface Props {
  threadId: string | null;
  messages: readonly ChatMessage[];
  /** Only what runs on a computer of the person's asks for secrets. */
  hasComputer: boolean;
  children: ReactNode;
}

/** Follows what the programs that work for a thread ask for, and remembers what came of it. */
export function SecureFieldsProvider({ threadId, messages, hasComputer, children }: Props) {
  const [fields] = useState(() => createStore(NO_FIELDS));
  const reply = liveReplyOf(messages);
  const ask = usePendingAsk(threadId, hasComputer && Boolean(reply));

  // Before anything is painted: the step that the field stands for would show otherwise.
  useLayoutEffect(() => {
    fields.set((now) => followThread(now, { reply, ask }));
  }, [fields, reply, ask]);

  const value = useMemo(
    () => ({
      fields,
      claim: (askId: string, claim: Claim) => fields.set((now) => claimField(now, askId, claim)),
      fail: (askId: string) => fields.set((now) => failField(now, askId)),
    }),
    [fields],
  );
  return <SecureFieldsContext value={value}>{children}</SecureFieldsContext>;
}

/** The reply that is being made; null when there is none, undefined while there are no messages to tell by. */
function liveReplyOf(messages: readonly ChatMessage[]) {
  const last = lastWritten(messages);
  if (!last) return undefined;
  return last.role === 'assistant' && !isTerminal(last.status) ? last : null;
}
