import { useConvex, useConvexAuth } from 'convex/react';
import { useEffect, useState } from 'react';

import type { OutgoingMessage } from '@/foundation/backend/message-parts';

import { sendMessage, type SendPlace } from './message-send';
import { createSignInWait } from './sign-in-wait';

/** Gives what sends a message. A send made while the session is still being checked waits for it. */
export function useSendMessage() {
  const client = useConvex();
  const { isAuthenticated, isLoading } = useConvexAuth();
  const [signIn] = useState(createSignInWait);
  useEffect(() => signIn.note(isAuthenticated, isLoading), [signIn, isAuthenticated, isLoading]);
  useEffect(() => signIn.end, [signIn]);
  return (message: OutgoingMessage, place: SendPlace) => sendMessage(client, signIn.wait, message, place);
}
